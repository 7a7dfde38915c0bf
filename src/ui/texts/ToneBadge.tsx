/*
 * Puts a text in a badge of two classes: its own, and the one in `tones` that bears the tone's
 * name.
 */
import css from './ToneBadge.module.css';
import tones from './tones.module.css';

export type Tone = 'neutre' | 'succes' | 'alerte' | 'erreur' | 'attente';

export const ToneBadge = ({ text, tone }: { text: string; tone: Tone }) => (
  <span className={`${css.badge} ${tones[tone]}`}>{text}</span>
);
