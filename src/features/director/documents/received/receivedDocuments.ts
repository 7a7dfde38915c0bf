/** What teachers sent to the direction. */
export interface ReceivedAnswer {
  readonly documents?: readonly ReceivedDocument[];
  /** Labels by category, in the order in which they are proposed. */
  readonly categories?: Readonly<Record<string, string | null>>;
}
export interface ReceivedDocument {
  readonly id: string | number;
  readonly titre?: string;
  readonly categorie?: string;
  readonly libelle_categorie?: string;
  readonly enseignant?: string | null;
  readonly format?: string;
  readonly envoye_le?: string | null;
  readonly nom_fichier?: string;
}

/** The categories to choose from: those of which there is a document, where there are several. */
export function presentCategories({ documents = [], categories = {} }: ReceivedAnswer) {
  const present = new Set(documents.map(({ categorie }) => categorie));
  const named = Object.entries(categories).filter(([key]) => present.has(key));
  return named.length < 2 ? [] : named.map(([value, label]) => ({ value, label: label || value }));
}
