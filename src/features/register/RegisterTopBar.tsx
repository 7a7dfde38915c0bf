/*
 * Shows which class is open and whether the phone is offline, and leads to the pupils, the summary
 * of absences and the print. Its actions wait until the register is loaded, and each is switched
 * off by withholding its handler. Only the print has state here, which lasts as long as one is
 * being prepared.
 */
import { ArrowLeft, ChartColumn, CloudOff, Printer, UsersRound } from 'lucide';
import { useState } from 'react';
import type { ActiveClass } from '../../core/activeClass';
import { useClassLabel } from '../schools';
import { IconButton } from '../../ui/IconButton';
import { useRoute } from '../../ui/navigator';
import { useTap, type Tap } from '../../ui/useTap';
import type { RegisterActions } from './registerActions';
import type { RegisterView } from './registerEntry';
import css from './RegisterTopBar.module.css';
import type { ShownDay } from './useShownDay';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';

/** What each part of the register's screen is given. */
export interface RegisterGiven {
  /**
   * What is known of the register now, including whether it is loading, failed or offline.
   */
  view: RegisterView;
  /**
   * Which day or month is looked at; it is apart from the view, as moving about changes no data.
   */
  shown: ShownDay;
  actions: RegisterActions;
}

export function RegisterTopBar({ schoolClass, view, shown, actions }: RegisterGiven & { schoolClass: ActiveClass }) {
  const route = useRoute();
  const [printing, setPrinting] = useState(false);
  // The flag is cleared whether the print succeeds or fails, otherwise one failure would leave the
  // button disabled until the bar is mounted again.
  const print = async () => {
    setPrinting(true);
    await actions.print(shown.monthInView, route).finally(() => setPrinting(false));
  };
  const ready = !view.loading;
  const label = useClassLabel(schoolClass);
  const { schoolYear } = schoolClass;
  // The year is added only if the label lacks it: "CP1" becomes "CP1 · 2026-2027", while "CP1
  // 2026-2027" stays as it is. Blank parts are dropped so that no separator stands alone. The
  // hyphen of the year is then swapped for one that does not break.
  const subtitle = (label.includes(schoolYear) ? [label] : [label, schoolYear])
    .filter((part) => part.trim())
    .join(' · ')
    .replace(schoolYear, () => schoolYear.replace('-', '\u2011')); // on one line
  return (
    <header className={css.bar}>
      <IconButton icon={ArrowLeft} size={26} label="Retour" onTap={route.back} />
      <div className={css.texts}>
        <h1 className={css.title}>Registre d'appel</h1>
        <p className={css.subtitle}>
          {subtitle}
          {/* Its place is kept: a line more would move the pupils under the finger that takes the call. */}
          <span className={css.offline} hidden={!view.offline} role="img" aria-label="Hors ligne" title="Hors ligne">
            <AppIcon icon={CloudOff} size={14} />
            <span className={css.word}>Hors ligne</span>
          </span>
        </p>
      </div>
      <RegisterAction
        icon={UsersRound}
        short="Élèves"
        label="Élèves : entrées et sorties"
        onTap={ready ? actions.openRegisterPupils : undefined}
      />
      <RegisterAction
        icon={ChartColumn}
        short="Bilan"
        label="Bilan des absences"
        onTap={ready ? () => actions.openMonthSummary(shown.monthOfFigures) : undefined}
      />
      <RegisterAction
        icon={Printer}
        short="Imprimer"
        label="Imprimer le registre du mois"
        onTap={ready && !printing && shown.year.hasMonth(shown.monthInView) ? print : undefined}
      />
    </header>
  );
}

/**
 * The short word is for the eye, while the full label is read aloud and shown as the title. A
 * missing `onTap` disables the button, which is how the bar withholds an action.
 */
const RegisterAction = ({ icon, short, label, onTap }: { icon: Icon; short: string; label: string; onTap?: Tap }) => (
  <button
    type="button"
    className={css.action}
    aria-label={label}
    title={label}
    disabled={!onTap}
    onClick={useTap(onTap)}
  >
    <AppIcon icon={icon} size={22} />
    <span className={css.short}>{short}</span>
  </button>
);
