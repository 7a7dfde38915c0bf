/*
 * Draws the small text components one under another, without state or handlers. Chips, badges and
 * statuses are each mapped from a list, and the list item serves as React key, so a list must not
 * hold the same value twice. Tints come from the shared `tints`, so one added there appears here
 * by itself, while tones and statuses are written out by hand.
 */
import { CalendarDays, Phone } from 'lucide';
import { SideAccentBar } from '../../src/ui/texts/AccentBar';
import { AccentChip } from '../../src/ui/texts/AccentChip';
import { tints } from '../../src/ui/tints';
import { CountBadge } from '../../src/ui/texts/CountBadge';
import { ErrorLine } from '../../src/ui/texts/ErrorLine';
import { FieldLabel } from '../../src/ui/texts/FieldLabel';
import { FittedText } from '../../src/ui/texts/FittedText';
import { FormCaption } from '../../src/ui/texts/FormCaption';
import { ReportStatusChip } from '../../src/ui/texts/ReportStatusChip';
import { SectionHeading } from '../../src/ui/texts/SectionHeading';
import { SectionTitle } from '../../src/ui/texts/SectionTitle';
import { ToneBadge, type Tone } from '../../src/ui/texts/ToneBadge';

/**
 * The type refuses a misspelt tone, but a tone added to `Tone` is drawn here only once it is
 * listed.
 */
const tones: Tone[] = ['neutre', 'succes', 'alerte', 'erreur', 'attente'];
/**
 * Without `as const`, `flexWrap` would widen to `string`, which React's style type does not
 * accept.
 */
const row = { display: 'flex', flexWrap: 'wrap', gap: 8 } as const;

export default () => (
  <>
    <SectionHeading text="Espace pédagogique" />
    <SectionTitle text="Mes dernières préparations" />
    <div style={row}>
      <SideAccentBar height={12} />
      MA CLASSE
    </div>
    <FieldLabel icon={Phone} label="Contact des parents" />
    <FormCaption text="Année scolaire" />
    <ErrorLine message="Le nom du demandeur et celui de l'établissement sont obligatoires." />
    <FittedText>Une ligne trop longue pour sa place, donc dessinée plus petite</FittedText>
    <div style={row}>
      {tints.map((tint) => (
        <AccentChip key={tint} icon={CalendarDays} text="2026 – 2027" tint={tint} strong={tint === 'vert'} />
      ))}
    </div>
    <div style={row}>
      {tones.map((tone) => (
        <ToneBadge key={tone} text="À compléter" tone={tone} />
      ))}
    </div>
    <div style={row}>
      {['Finalisé', 'Conflit à résoudre', 'Synchronisation en attente', 'Brouillon'].map((status) => (
        <ReportStatusChip key={status} status={status} />
      ))}
    </div>
    <div style={row}>
      <CountBadge count={5} />
      <CountBadge count={99} />
      <CountBadge count={100} />
    </div>
  </>
);
