/*
 * Lets a teacher open or close the account on this phone, create a code for another phone, or type
 * the code of another one. State and actions come from `useAccountDevices`; this component adds
 * the typed code and decides what can be seen and tapped. Until a state is there, a panel for
 * loading or failure takes the whole page; afterwards a failure is a note above the cards. One
 * `busy` flag holds back the actions of all cards, so that two of them do not run at once.
 */
import { KeyRound, LogIn, LogOut, Plus, X } from 'lucide';
import { useState } from 'react';
import { BigButton } from '../../ui/BigButton';
import { NoteBox } from '../../ui/cards/NoteBox';
import { SectionCard } from '../../ui/cards/SectionCard';
import { TextField } from '../../ui/fields/TextField';
import { Page } from '../../ui/pages/Page';
import { ScreenHeader } from '../../ui/pages/ScreenHeader';
import { LoadingOrErrorPanel } from '../../ui/states/LoadingOrErrorPanel';
import css from './AccountDevicesScreen.module.css';
import { beforeSellingText, staysOnPhoneText } from './staysOnPhone';
import type { AccountState } from './account';
import { useAccountDevices } from './useAccountDevices';

/** Where the account is open, and how another phone joins it. */
export default function AccountDevicesScreen() {
  // `failure` concerns the page as a whole, while `join.failure` belongs to the typed code and is
  // shown under its field. Likewise `join.joining` marks the one button that is at work, and
  // `busy` the whole screen.
  const { state, code, busy, failure, join, load, switchSession, createCode, cancelCode, joinAccount } =
    useAccountDevices();
  const [typed, setTyped] = useState('');
  // The field is emptied only when joining succeeded. After a refusal the code stays there, so
  // that a wrong letter can be corrected without typing it all again.
  const useCode = async () => {
    if (await joinAccount(typed)) setTyped('');
  };

  // Shared by both returns, so the title stays the same when the loading panel gives way to the
  // cards.
  const header = <ScreenHeader title="Mes appareils" />;
  // From here on `state` is known to exist. A failure after the first load does not come back to
  // this panel, as long as the hook keeps its state.
  if (!state)
    return (
      <Page header={header}>
        <LoadingOrErrorPanel message={failure} onRetry={load} />
      </Page>
    );
  // Gives the buttons no action at all while something runs, instead of a check in each handler.
  // It is worked out anew at each rendering, so the actions come back once `busy` falls.
  const whenFree = (action: () => unknown) => (busy ? undefined : action);
  return (
    <Page header={header} onRefresh={load}>
      {failure && <NoteBox warning text={failure} />}
      <SectionCard
        title="Ce téléphone"
        subtitle={state.ici ? placeOf(state) : `${placeOf(state)} ${beforeSellingText}`}
      >
        {state.ici ? (
          <BigButton secondary icon={LogOut} label="Déconnecter cet appareil" onTap={whenFree(switchSession)} />
        ) : (
          <BigButton icon={LogIn} label="Connecter cet appareil" onTap={whenFree(switchSession)} />
        )}
      </SectionCard>
      {state.canLink && (
        <SectionCard
          title="Ajouter un autre téléphone"
          subtitle="Créez un code, puis tapez-le sur l'autre téléphone, une fois son profil rempli, dans « Réglages » > « Mes appareils ». Les deux auront toutes vos classes."
        >
          <div className={css.actions}>
            {code && (
              <p className={css.code} role="status">
                <strong>{code.code}</strong>
                Valable {code.minutes} minutes
              </p>
            )}
            <BigButton
              icon={Plus}
              secondary={!!code}
              label={code ? 'Créer un autre code' : 'Créer un code'}
              onTap={whenFree(createCode)}
            />
            {(code || state.linkPending) && (
              <BigButton secondary icon={X} label="Annuler le code" onTap={whenFree(cancelCode)} />
            )}
          </div>
        </SectionCard>
      )}
      <SectionCard
        title="Rejoindre un compte"
        subtitle="Votre compte est déjà sur un autre téléphone ? Tapez le code qu'il affiche."
      >
        <div className={css.actions}>
          <TextField
            label="Code"
            value={typed}
            onChange={setTyped}
            capitals="characters"
            icon={KeyRound}
            required
            disabled={busy}
            error={join.failure}
          />
          <BigButton
            icon={LogIn}
            label="Utiliser ce code"
            busy={join.joining}
            unavailable={!typed.trim() && "Tapez le code qu'affiche l'autre téléphone."}
            onTap={whenFree(useCode)}
          />
        </div>
      </SectionCard>
      <NoteBox text={staysOnPhoneText} />
    </Page>
  );
}

/**
 * Says in one sentence where the account is. The order of the checks matters: being open here
 * comes first, then having signed out here, and only then being open on another phone. A teacher
 * who signed out here thus reads that, even if `ailleurs` is true as well.
 */
function placeOf({ ici, ailleurs, deconnecteIci, deviceCount }: AccountState): string {
  // Added only to the text of an account open here. A count of 2 gives « Il est utilisé sur 2
  // téléphones. », a count of 1 nothing.
  const others = deviceCount > 1 ? ` Il est utilisé sur ${deviceCount} téléphones.` : '';
  if (ici) return `Votre compte est ouvert ici.${others}`;
  if (deconnecteIci) return 'Vous vous êtes déconnecté ici.';
  return ailleurs ? 'Votre compte est ouvert sur votre autre appareil.' : 'Votre compte est déconnecté.';
}
