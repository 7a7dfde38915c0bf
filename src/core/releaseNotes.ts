/** What « Nouveautés » tells, and with what this version offers itself to phones that have the one before. */
export const releaseNotes = {
  offer: ['Des erreurs sont corrigées.'],
  date: 'novembre 2026',
  lines: [
    "Carte « Aujourd'hui » sur l'accueil : séances du jour, appel du jour, journal de classe.",
    "Recherche unique (loupe de l'accueil) : outils, élèves, documents, leçons du programme et fiches.",
    "Mises à jour presque automatiques : téléchargement à l'avance, installation en un toucher.",
    'Maternelle (PS, MS, GS) et remédiation PNAPAS en groupes de niveau, plan de session modifiable.',
    'Cantine et activités extra-scolaires ; Espace Directeur : rapport mensuel, même sans connexion.',
    "Nouvel écran de démarrage aux couleurs de l'application.",
  ],
} as const;
