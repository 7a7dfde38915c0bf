import { useState } from 'react';
import type { Day } from '../../../core/clock';
import { formatLongFrenchDate } from '../../../core/days';
import { capitaliseAllCapsName, capitalizeFirst } from '../../../core/names';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { PupilPhoto } from '../../pupils';
import { AbsenceSymbol } from '../AbsenceCell';
import type { RegisterPupil } from '../../../data/attendanceRegister';
import { PupilNameLabel } from '../PupilNameLabel';
import type { AbsenceKind } from '../registerModel';
import { kindLabels } from '../wording';
import css from './PupilDaySheet.module.css';

interface PupilDaySheetProps {
  pupil: RegisterPupil;
  detail: string | undefined;
  day: Day;
  isToday: boolean;
  kind: AbsenceKind;
  justified: boolean;
}
export type PupilDay = Pick<PupilDaySheetProps, 'kind' | 'justified'>;

/** When a pupil was absent on one day, and whether with a reason; answers what the cell becomes. */
export function PupilDaySheet({ pupil, detail, day, isToday, kind, justified }: PupilDaySheetProps) {
  const { close } = useRoute();
  const [morning, setMorning] = useState(kind === 'matin' || kind === 'journee');
  const [afternoon, setAfternoon] = useState(kind === 'apresMidi' || kind === 'journee');
  const [excused, setExcused] = useState(justified);
  const result: AbsenceKind = morning ? (afternoon ? 'journee' : 'matin') : afternoon ? 'apresMidi' : 'aucune';
  const isAbsent = result !== 'aucune';
  const name = capitaliseAllCapsName(pupil.name);
  const date = formatLongFrenchDate(day);
  return (
    <Sheet label={name}>
      <div className={css.sheet}>
        <header className={css.head}>
          <PupilPhoto pupil={{ student_id: pupil.id, nom: pupil.name }} size={40} />
          <div className={css.texts}>
            <h2 className={css.name}>
              <PupilNameLabel pupil={{ name, sex: pupil.sex }} />
            </h2>
            {detail && <p className={css.day}>{detail}</p>}
            <p className={css.day}>{isToday ? `Aujourd'hui, ${date}` : capitalizeFirst(date)}</p>
          </div>
        </header>
        <div className={css.halves}>
          <CheckRow
            label="Absent le matin"
            checked={morning}
            onChange={setMorning}
            end={<AbsenceSymbol kind="matin" size={26} />}
          />
          <CheckRow
            label="Absent l'après-midi"
            checked={afternoon}
            onChange={setAfternoon}
            end={<AbsenceSymbol kind="apresMidi" size={26} />}
          />
          <CheckRow
            label="Absence justifiée"
            subtitle={isAbsent ? 'Sa case est entourée.' : "Cochez d'abord une absence."}
            checked={isAbsent && excused}
            onChange={(chosen) => isAbsent && setExcused(chosen)}
          />
        </div>
        <p className={css.preview} role="img" aria-label={`Aperçu : ${kindLabels[result]}`}>
          <span className={css.label}>Aperçu</span>
          <AbsenceSymbol kind={result} justified={isAbsent && excused} size={34} />
          <span>{result === 'aucune' ? frenchSpaces('Case vide : aucune absence') : kindLabels[result]}</span>
        </p>
        <div className={css.actions}>
          <TextButton look="outlined" label="Annuler" onTap={() => close()} />
          <TextButton
            look="filled"
            label="Enregistrer"
            onTap={() => close({ kind: result, justified: isAbsent && excused })}
          />
        </div>
      </div>
    </Sheet>
  );
}
