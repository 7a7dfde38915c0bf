/*
 * A form that exercises the navigator: it can be left with an answer, guarded against loss, opened
 * again above itself or covered by a dialog. The page takes its actions from `useRoute`, and the
 * dialog calls the same hook for its own route. Whoever opened the page receives a string, which
 * differs with the way out.
 */
import { ArrowLeft } from 'lucide';
import { useState } from 'react';
import { AnswerButton } from '../../src/ui/AnswerButton';
import { confirm } from '../../src/ui/ConfirmDialog';
import { Dialog } from '../../src/ui/Dialog';
import { IconButton } from '../../src/ui/IconButton';
import { destination, useBackAnswer, useLeaveGuard, useRoute } from '../../src/ui/navigator';
import { TextButton } from '../../src/ui/TextButton';
import css from '../gallery.module.css';
import { Row } from '../Row';

/**
 * Leads to this same module, so forms can be piled up; the type arguments make `title` required
 * and the answer a string.
 */
const next = destination<{ title: string }, string>(() => import('./FormPage'));

/** A page with unsaved work, and ways to leave it. */
export default function FormPage({ title }: { title: string }) {
  const { back, close, navigator } = useRoute();
  const [name, setName] = useState('');
  // The answer for going back, distinct from the typed name given by « Enregistrer » and from «
  // terminé ».
  useBackAnswer('revenu');
  // The condition is computed anew at each render, so the guard follows the field as it is typed
  // in.
  useLeaveGuard(name !== '', () =>
    confirm(navigator, {
      title: 'Quitter sans enregistrer ?',
      text: 'Vos changements seront perdus.',
      yes: 'Quitter',
      no: 'Rester',
    }),
  );
  return (
    <main className={css.page}>
      <Row>
        <IconButton icon={ArrowLeft} label="Retour" onTap={back} />
        <h1 className="heading">{title}</h1>
      </Row>
      <input aria-label="Nom" value={name} onChange={(event) => setName(event.target.value)} />
      <Row>
        <TextButton look="filled" label="Enregistrer" onTap={() => close(name)} />
        <TextButton label="Autre fiche" onTap={() => navigator.open(next, { title: `${title} bis` })} />
        <TextButton label="Accueil" onTap={() => navigator.backTo('home')} />
        <TextButton label="Terminer" onTap={() => navigator.show(<EndDialog onEnd={() => close('terminé')} />)} />
      </Row>
    </main>
  );
}

function EndDialog({ onEnd }: { onEnd: () => void }) {
  const { close, navigator } = useRoute();
  // `close` is that of the dialog's route and `onEnd` calls that of the page, so both are needed:
  // the dialog goes first, then the page answers « terminé ».
  const closeBoth = () => {
    close();
    onEnd();
  };
  return (
    <Dialog
      title="La fiche est prête"
      actions={
        <>
          <AnswerButton label="Continuer" />
          <TextButton label="Relire" onTap={() => navigator.open(next, { title: 'Relecture' })} />
          <TextButton look="filled" label="Fermer la fiche" onTap={closeBoth} />
        </>
      }
    />
  );
}
