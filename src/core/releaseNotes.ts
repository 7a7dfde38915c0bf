/** What this version brings. The version before it reads them too, to propose this one. */
export const releaseNotes = {
  version: 'v2.0.0',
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
