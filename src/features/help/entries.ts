/** The help screen's questions and answers, in their order. */
export const helpEntries: readonly { readonly question: string; readonly answer: string }[] = [
  {
    question: 'Comment préparer une fiche ?',
    answer:
      "Depuis l'accueil, touchez « Préparer une fiche », puis choisissez le niveau, la discipline, la leçon et la séance. La fiche générée doit toujours être relue et validée avant d'être utilisée en classe.",
  },
  {
    question: 'Comment ajouter mes classes et mes élèves ?',
    answer:
      "Depuis « Mes classes », ajoutez d'abord votre école, puis vos classes. Ouvrez une classe pour ajouter des élèves un par un, ou importer une liste depuis un fichier Excel (.xlsx).",
  },
  {
    question: 'Comment retrouver une fiche déjà générée ?',
    answer:
      "« Mes fiches » garde l'historique de toutes les fiches générées sur cet appareil. Utilisez la recherche ou les filtres par discipline pour retrouver rapidement une fiche.",
  },
  {
    question: "Comment changer l'école active ?",
    answer:
      "Dans « Réglages », ouvrez « Établissement actif » et choisissez l'école concernée. C'est ce choix qui personnalise le nom de l'école dans les fiches générées.",
  },
  {
    question: 'Mes données sont-elles sauvegardées ?',
    answer:
      "Ce que vous saisissez est gardé sur ce téléphone, puis envoyé au serveur dès qu'il y a du réseau. Pour le retrouver sur un autre téléphone, créez un code dans « Réglages » > « Mes appareils » pendant que celui-ci marche encore, puis tapez-le sur l'autre. Les registres d'appel, la cantine et les documents créés restent sur ce téléphone seul.",
  },
  {
    question: 'Comment télécharger une fiche en Word ?',
    answer:
      "Ouvrez la fiche depuis « Mes fiches », puis touchez « Exporter en Word ». Touchez ensuite « Ouvrir » : le fichier s'ouvre avec l'application installée sur votre téléphone (Word, WPS, ou autre lecteur de fichiers .docx).",
  },
  {
    question: 'Comment saisir les notes de mes élèves ?',
    answer:
      "Ouvrez une classe depuis « Mes classes », puis, dans « Outils », « Saisie des notes ». Choisissez l'évaluation (composition ou examen blanc), puis saisissez les notes par matière ou par élève.",
  },
  {
    question: 'Comment voir la moyenne et le classement de ma classe ?',
    answer:
      "Ouvrez une classe depuis « Mes classes », puis, dans « Outils », « Résultats des compositions ». Vous y trouvez la moyenne de la classe, les moyennes des élèves et leur rang. « Statistiques de la classe » montre l'évolution de la classe au fil de l'année et, une fois la dernière composition notée, le « Classement de l'année ».",
  },
  {
    question: "Comment ajouter rapidement toute une liste d'élèves ?",
    answer:
      "Ouvrez la classe, puis, dans « Documents », touchez « Télécharger le modèle Excel vierge » pour obtenir un fichier avec les bonnes colonnes. Remplissez-le sur ordinateur ou téléphone, puis revenez dans la classe et utilisez « Importer depuis Excel » pour charger tous les élèves d'un coup.",
  },
  {
    question: 'Comment générer une fiche ?',
    answer:
      "Une fois le niveau, la discipline, la leçon et la séance choisis et l'en-tête rempli, touchez « Générer la fiche ». Si la leçon est bien couverte dans le programme, la fiche s'affiche directement. Si une information manque ou reste ambiguë, l'application vous pose une question avant de continuer.",
  },
  {
    question: 'Comment activer une école ?',
    answer:
      "Depuis « Réglages » > « Établissement actif », choisissez l'école à utiliser, ou ajoutez-en une nouvelle si elle n'existe pas encore. L'école ainsi activée est utilisée automatiquement dans vos prochaines fiches.",
  },
  {
    question: 'Pourquoi activer une école ?',
    answer:
      "Le nom de l'école activée remplace automatiquement le nom d'école générique dans la situation d'apprentissage des fiches générées, pour qu'elles correspondent réellement à votre établissement.",
  },
];
