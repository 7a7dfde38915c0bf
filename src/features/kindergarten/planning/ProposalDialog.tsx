/*
 * Lets a teacher choose the period and the disciplines to spread over the weeks, and gives that
 * choice back as the dialog's answer. Dates and disciplines live in one state object, filled at
 * first from the props. Each date field and check row puts a changed copy in its place, and the
 * filled button carries the same object as its answer. Nothing is planned or stored here.
 */
import { useState } from 'react';
import type { Day } from '../../../core/clock';
import type { KindergartenLevel } from '../../../core/levels';
import { AnswerButton } from '../../../ui/AnswerButton';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { Dialog } from '../../../ui/Dialog';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { DayField } from '../home/DayField';
import { disciplineLabel } from '../programme/disciplines';
import type { ProposalPeriod } from './editPlanning';
import { guideProgression } from './guideProgression';
import css from './planning.module.css';

export interface Proposal extends ProposalPeriod {
  /**
   * In the order of ticking, not that of the rows: from FR, EPS, unticking FR and ticking it again
   * gives EPS, FR.
   */
  readonly disciplines: readonly string[];
}

interface ProposalDialogProps {
  section: KindergartenLevel;
  today: Day;
  period: ProposalPeriod;
  /** Codes of disciplines. */
  offered: readonly string[];
  /**
   * Codes ticked at the start. One that is not offered gets no row to untick it, and so would stay
   * in the answer.
   */
  chosen: readonly string[];
}

/** Answers the `Proposal`, or false where nothing is to be planned. */
export function ProposalDialog({ section, today, period, offered, chosen }: ProposalDialogProps) {
  // The props count only for the first render; a later change of `period` or `chosen` does not
  // reset what was picked.
  const [proposal, setProposal] = useState<Proposal>({ ...period, disciplines: chosen });
  // Days are compared as text below, which is calendar order for ISO dates. An end equal to the
  // start is accepted and stands for that one week.
  const { start, end, disciplines } = proposal;
  // Merges into the proposal of this render, so each handler calls it once with all that it
  // changes.
  const change = (changes: Partial<Proposal>) => setProposal({ ...proposal, ...changes });
  return (
    <Dialog
      title="Proposer ma répartition"
      text="Les séances du programme sont réparties régulièrement, dans l'ordre des leçons, de la première à la dernière semaine. Celles que vous avez réalisées ne sont pas proposées à nouveau. Vous pourrez ensuite retirer ou ajouter des séances."
      actions={
        <>
          <AnswerButton label="Annuler" answer={false} />
          <AnswerButton
            label="Proposer"
            look="filled"
            answer={proposal}
            unavailable={
              (end < start && 'La fin est avant le début : corrigez les dates.') ||
              (disciplines.length === 0 && 'Choisissez au moins une discipline.')
            }
          />
        </>
      }
    >
      <div className={css.proposal}>
        {offered.some((code) => guideProgression(section, code)) && (
          <p className="body-text">
            {frenchSpaces('EPS : ordre de la progression du guide (25 semaines), étalé sur la période choisie.')}
          </p>
        )}
        <div className={css.period}>
          <DayField label="Début" today={today} value={start} onChange={(day) => change({ start: day })} />
          <DayField label="Fin" today={today} value={end} onChange={(day) => change({ end: day })} />
        </div>
        <div>
          {offered.map((code) => (
            <CheckRow
              key={code}
              label={disciplineLabel(code)}
              checked={disciplines.includes(code)}
              onChange={(checked) =>
                change({
                  disciplines: checked ? [...disciplines, code] : disciplines.filter((other) => other !== code),
                })
              }
              testId={`repartir_${code}`}
            />
          ))}
        </div>
      </div>
    </Dialog>
  );
}
