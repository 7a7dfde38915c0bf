/*
 * Presents one committee for a selected school year. The bureau card sums up what is stored for
 * that year and leads to the bureau screen, while the headings below it are announcements that
 * cannot be tapped. The stored bureau is read during render and not subscribed to, so the screen
 * has to render again after a visit to the bureau.
 */
import { CalendarCheck, CalendarDays, UsersRound, Wallet } from 'lucide';
import { useMemo, useReducer, useState } from 'react';
import { useApp } from '../../../app';
import { committees, type CommitteeKind } from '../../../core/committees';
import { routes } from '../../../routes';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Select } from '../../../ui/fields/Select';
import type { Icon } from '../../../ui/icons/AppIcon';
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { IconBadge } from '../../../ui/icons/IconBadge';
import { Page } from '../../../ui/pages/Page';
import { ScreenHeader } from '../../../ui/pages/ScreenHeader';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { committeeBureaus } from '../bureau/committeeBureaus';
import { bureauSummary } from '../bureau/wording';
import css from './CommitteeScreen.module.css';

/** What a committee keeps, year by year. */
export default function CommitteeScreen({ committee }: { committee: CommitteeKind }) {
  const app = useApp();
  const bureaus = useMemo(() => committeeBureaus(app, committee), [app, committee]);
  // The current year is just the starting point; the list may offer others, and the selected one
  // applies to both reading and opening.
  const [year, setYear] = useState(bureaus.currentYear);
  // The count is never looked at: raising it forces a render, and with it a new reading of the
  // bureau.
  const [, readAgain] = useReducer((times: number) => times + 1, 0);

  // Read at each render, so selecting another year shows that year's bureau at once.
  const bureau = bureaus.read(year);
  const openBureau = async () => {
    // A bureau that already has someone opens at the members; an empty one opens at the choice of
    // functions. The wait lasts until that screen is left, so the reading that follows sees its
    // changes; done earlier, it would leave the old summary on the card.
    await app.navigator.open(routes.committeeBureau, { committee, year, startsWithMembers: bureau.length > 0 });
    readAgain();
  };
  // The cards of later headings use their title as key, so titles must differ within one
  // committee.
  return (
    <Page header={<ScreenHeader title={committees[committee].label} />}>
      <SurfaceCard>
        <Select
          label="Année scolaire"
          icon={CalendarDays}
          options={bureaus.years().map((value) => ({ value, label: value }))}
          value={year}
          onChange={setYear}
          testId="activite_annee"
        />
      </SurfaceCard>
      <SurfaceCard onTap={() => openBureau()} testId="rubrique_bureau">
        <span className={css.row}>
          <IconBadge icon={UsersRound} circle />
          <span className={css.texts}>
            <span className="title">Bureau</span>
            <span className="body-text">{frenchSpaces(bureauSummary(bureau))}</span>
          </span>
          <ChevronIcon />
        </span>
      </SurfaceCard>
      {headingsOf(committee).map(({ icon, title, subtitle }) => (
        <div key={title} className={css.later}>
          <SurfaceCard>
            <span className={css.row}>
              <IconBadge icon={icon} circle />
              <span className={css.texts}>
                <span className="title">{title}</span>
                <span className="body-text">{frenchSpaces(subtitle)}</span>
              </span>
              <span className={css.soon}>Bientôt</span>
            </span>
          </SurfaceCard>
        </div>
      ))}
    </Page>
  );
}

/**
 * A heading has no route or action, just what its card displays.
 */
interface Heading {
  readonly icon: Icon;
  readonly title: string;
  readonly subtitle: string;
}
/** What is being prepared for the committee. */
function headingsOf(committee: CommitteeKind): readonly Heading[] {
  if (committee === 'cooperative')
    return [
      { icon: Wallet, title: 'Caisse', subtitle: 'Recettes et dépenses : jour, semaine, mois, année scolaire' },
      { icon: CalendarCheck, title: "Plan d'action", subtitle: 'Activités prévues et datées' },
    ];
  if (committee === 'meres_filles')
    return [
      { icon: CalendarCheck, title: 'Activités prévues', subtitle: 'Activités datées du club' },
      { icon: Wallet, title: 'Caisse', subtitle: 'Cotisations, dons et dépenses' },
    ];
  return [{ icon: CalendarCheck, title: 'Activités prévues', subtitle: 'Activités culturelles datées' }];
}
