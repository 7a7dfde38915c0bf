/**
 * Lists the tenses that can be conjugated, each as a descriptor that joins a mood to a key and a
 * French label. Simple tenses carry no auxiliary, while compound ones also name the tense in which
 * the auxiliary stands.
 */
export type Mood = 'indicative' | 'conditional' | 'subjunctive' | 'imperative' | 'infinitive';

export interface TenseDescriptor {
  readonly mood: Mood;
  /**
   * Not unique alone: `present` stands under the indicative, the conditional and the subjunctive,
   * so a tense is identified by mood and key together.
   */
  readonly key: string;
  readonly label: string;
  /** The tense of the auxiliary, where the verb is conjugated with one. */
  readonly auxiliary?: { readonly mood: Mood; readonly key: string };
}

/** In the order in which they are shown. */
export const moods: readonly { value: Mood; label: string }[] = [
  { value: 'indicative', label: 'Indicatif' },
  { value: 'conditional', label: 'Conditionnel' },
  { value: 'subjunctive', label: 'Subjonctif' },
  { value: 'imperative', label: 'Impératif' },
  { value: 'infinitive', label: 'Infinitif' },
];

const simple = (mood: Mood, key: string, label: string): TenseDescriptor => ({ mood, key, label });
/**
 * The auxiliary takes the mood of the tense itself, so only its key is passed: Passé composé gets
 * `{ mood: 'indicative', key: 'present' }`.
 */
const compound = (mood: Mood, key: string, label: string, auxiliary: string): TenseDescriptor => ({
  mood,
  key,
  label,
  auxiliary: { mood, key: auxiliary },
});

/**
 * Labels repeat (`Présent` appears under all five moods), so a label needs its mood beside it to
 * be clear.
 */
export const tenses: readonly TenseDescriptor[] = [
  simple('infinitive', 'infinitive-present', 'Présent'),
  simple('indicative', 'present', 'Présent'),
  simple('indicative', 'imperfect', 'Imparfait'),
  simple('indicative', 'future', 'Futur simple'),
  simple('indicative', 'simple-past', 'Passé simple'),
  compound('indicative', 'perfect-tense', 'Passé composé', 'present'),
  compound('indicative', 'pluperfect', 'Plus-que-parfait', 'imperfect'),
  compound('indicative', 'anterior-future', 'Futur antérieur', 'future'),
  compound('indicative', 'anterior-past', 'Passé antérieur', 'simple-past'),
  simple('conditional', 'present', 'Présent'),
  compound('conditional', 'conditional-past', 'Passé', 'present'),
  simple('subjunctive', 'present', 'Présent'),
  simple('subjunctive', 'imperfect', 'Imparfait'),
  compound('subjunctive', 'subjunctive-past', 'Passé', 'present'),
  simple('imperative', 'imperative-present', 'Présent'),
];
