import type { Received } from '../../../../api/answerForm';
import type { ReceivedAnswer } from '../../../../core/directorAnswers';
/** The categories to choose from: those of which there is a document, where there are several. */
export function presentCategories({ documents = [], categories = {} }: Received<ReceivedAnswer>) {
  const present = new Set(documents.map(({ categorie }) => categorie));
  const named = Object.entries(categories).filter(([key]) => present.has(key));
  return named.length < 2 ? [] : named.map(([value, label]) => ({ value, label: label || value }));
}
