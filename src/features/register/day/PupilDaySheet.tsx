import { useState } from 'react';
import type { Day } from '../../../core/clock';
import { frenchWeekdayDate } from '../../../core/days';
import { capitaliseAllCapsName } from '../../../core/names';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { useRoute } from '../../../ui/navigator';
import { Sheet } from '../../../ui/Sheet';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { PupilPhoto } from '../../pupils';
import { AbsenceSymbol } from '../AbsenceCell';
import type { RegisterPupil } from '../attendanceRegister';
import { PupilNameLabel } from '../PupilNameLabel';
import type { AbsenceKind } from '../registerModel';
import { kindLabels } from '../wording';
import css from './PupilDaySheet.module.css';

interface PupilDaySheetProps {
  pupil: RegisterPupil;
  day: Day;
  isToday: boolean;
  kind: AbsenceKind;
}

/** When a pupil was absent on one day; answers what the cell becomes. */
export function PupilDaySheet({ pupil, day, isToday, kind }: PupilDaySheetProps) {
  const { close } = useRoute();
  const [morning, setMorning] = useState(kind === 'matin' || kind === 'journee');
  const [afternoon, setAfternoon] = useState(kind === 'apresMidi' || kind === 'journee');
  const result: AbsenceKind = morning ? (afternoon ? 'journee' : 'matin') : afternoon ? 'apresMidi' : 'aucune';
  const name = capitaliseAllCapsName(pupil.name);
  return (
    <Sheet label={name}>
      <div className={css.sheet}>
        <header className={css.head}>
          <PupilPhoto pupil={{ student_id: pupil.id, nom: pupil.name }} size={40} />
          <div className={css.texts}>
            <h2 className={css.name}>
              <PupilNameLabel pupil={{ name, sex: pupil.sex }} />
            </h2>
            <p className={css.day}>
              {isToday && "Aujourd'hui, "}
              {frenchWeekdayDate(day)} {day.slice(0, 4)}
            </p>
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
        </div>
        <p className={css.preview} role="img" aria-label={`Aperçu : ${kindLabels[result]}`}>
          <span className={css.label}>Aperçu</span>
          <AbsenceSymbol kind={result} size={34} />
          <span>{result === 'aucune' ? frenchSpaces('Case vide : aucune absence') : kindLabels[result]}</span>
        </p>
        <div className={css.actions}>
          <TextButton look="outlined" label="Annuler" onTap={() => close()} />
          <TextButton look="filled" label="Enregistrer" onTap={() => close(result)} />
        </div>
      </div>
    </Sheet>
  );
}
