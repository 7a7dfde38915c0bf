const remark = 2000;
const page = 10_000;

/**
 * How many letters a field of the phone takes, and the backend with it. Who lets more than a line be typed says here under
 * which name it is sent.
 */
export const textLengths = {
  /** All that is not named below: names, titles, choices. */
  line: 300,
  annee_scolaire: 9,
  email: 254,
  prenom: 40,
  commentaire: 500,
  message: 3000,
  /** What is said of somebody or something, and read in a list. */
  remark,
  critere: remark,
  fait_observe: remark,
  texte: remark,
  justificatif: remark,
  aide: remark,
  conduite: remark,
  resultat: remark,
  activite: remark,
  ressource: remark,
  /** A text of a paper: a cell of a sheet or journal, a question, a dictation. */
  page,
  consigne: page,
} as const;
