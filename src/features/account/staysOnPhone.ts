/** Whoever has signed out, or was replaced, sells a phone that still shows the class. */
export const beforeSellingText =
  'Avant de vendre ce téléphone, réinitialisez-le : les élèves et leurs contacts y restent.';

/** What never leaves the phone on which it is entered. */
export const staysOnPhoneText =
  "Restent sur ce téléphone seul, sans copie : l'appel, la cantine, les comités, les groupes d'EPS, les kits, les photos, votre emploi du temps, vos textes du journal et le plan d'action. Une réinitialisation les efface.";
