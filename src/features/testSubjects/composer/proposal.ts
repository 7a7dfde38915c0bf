import { frenchNumber, counted } from '../../../core/numbers';
import { mapIn, mapsIn, textsIn, type JsonMap } from '../../../data/json';

/** A subject whose files lie at the backend, as its screen tells of it. */
export interface Proposal {
  readonly requestId: string | undefined;
  /** `PDF`, and another one for Word. */
  readonly formats: readonly string[];
  readonly papers: readonly string[];
  /** Of the PDF, where the backend has counted them; those with the answers come last. */
  readonly pages?: { readonly pupils: number; readonly answers: number };
  readonly lines: readonly string[];
  readonly warnings: readonly string[];
}

export function readProposal(answer: JsonMap): Proposal {
  const data = mapIn(answer['data']);
  const summary = mapIn(data['resume']);
  const known = summary['total_points_connus'];
  const papers = mapsIn(data['totaux']);
  const { eleves: pupils, corrige: answers } = mapIn(data['pages']);
  return {
    requestId: [answer['request_id'], data['request_id']].find((id) => typeof id === 'string' && id !== '') as
      | string
      | undefined,
    formats: textsIn(data['formats']),
    papers: papers.map(({ titre }) => textIn(titre)),
    ...(typeof pupils === 'number' && typeof answers === 'number' && { pages: { pupils, answers } }),
    lines: [
      ...papers.flatMap(({ titre, total }) => (total === 0 ? [] : `${textIn(titre)} : noté sur ${pointsIn(total)}`)),
      ...mapsIn(summary['rubriques']).map(
        ({ nom, nb_exercices: count }) =>
          `${textIn(nom)} : ${counted(typeof count === 'number' ? Math.trunc(count) : 0, 'exercice')}`,
      ),
      ...(typeof known === 'number' && known > 0 ? [`Total des points connus : ${pointsIn(known)}`] : []),
    ],
    // what is said of formats is seen by the buttons
    warnings: textsIn(answer['warnings']).filter((warning) => !warning.startsWith('Format ')),
  };
}

const textIn = (value: unknown) => (typeof value === 'string' ? value : '');
const pointsIn = (value: unknown) => (typeof value === 'number' ? frenchNumber(value) : '—');
