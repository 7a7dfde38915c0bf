import { FileText } from 'lucide';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Day } from '../../../core/clock';
import { formatShortDate, frenchDayInYear } from '../../../core/days';
import { saveSheetCorrections } from '../../../data/client/sheets';
import { routes } from '../../../routes';
import { NoticeCard } from '../../../ui/cards/NoticeCard';
import { useNotifier } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { useClassDays } from '../../calendar';
import { dayOfSheet, sheetCopies, sheetList } from '../../sheetCopies';
import { storedSheet } from '../../sheets';
import type { SheetFormState } from '../form/SheetGeneratorForm';
import { knownSheet } from '../knownSheet';

/**
 * The session has its sheet already: a lesson that was not held, or whose day was closed since, is taken up again with all
 * that was corrected in it.
 */
export function KnownSheetNotice({ state, schoolClass }: { state: SheetFormState; schoolClass: ActiveClass }) {
  const app = useApp();
  const list = app.service(sheetList);
  const { sheets = [] } = useNotifier(list.state);
  const days = useClassDays(schoolClass);
  const sheet = knownSheet(state, sheets, schoolClass);
  const id = sheet?.id;
  if (!id) return null;
  const day = dayOfSheet(sheet);
  const { text: wanted } = state.header.date;
  const mayMove = !day || day <= app.platform.clock.today() || days.closedBy(day) !== undefined;
  const open = async () => {
    await app.navigator.open(routes.sheet, { source: storedSheet(app, id) });
    void list.refresh();
  };
  const takeUp = async (date: Day) => {
    const corrections = { en_tete: { Date: formatShortDate(date) } };
    await saveSheetCorrections(app.requests, await app.identity.getDeviceId(), id, { corrections });
    app.service(sheetCopies).outdate(id);
    await open();
  };
  return (
    <NoticeCard
      tone="neutre"
      icon={FileText}
      message={`Cette séance a déjà sa fiche${day ? `, du ${frenchDayInYear(day)}` : ''}.`}
      action={
        <>
          {mayMove && wanted && wanted !== day && (
            <TextButton
              look="outlined"
              label={`La reprendre le ${formatShortDate(wanted)}`}
              onTap={() => takeUp(wanted)}
            />
          )}
          <TextButton label="Ouvrir la fiche" onTap={open} />
        </>
      }
      testId="fiche_deja_faite"
    />
  );
}
