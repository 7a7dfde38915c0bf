import { useRoute } from '../../ui/navigator';
import type { RegisterPupil } from '../../data/attendanceRegister';
import css from './PupilNameLabel.module.css';

/** A tap shows a name whole that had to be shortened. */
export function PupilNameLabel({ pupil }: { pupil: Pick<RegisterPupil, 'name' | 'sex'> }) {
  const { navigator } = useRoute();
  const showWhole = (name: HTMLElement) => {
    if (name.scrollHeight > name.clientHeight + 1) navigator.messages.show({ text: pupil.name, seconds: 3 });
  };
  return (
    // the whole name is read aloud as it stands: only the eye needs the tap
    // eslint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions
    <span className={css.name} data-sex={pupil.sex} onClick={(event) => showWhole(event.currentTarget)}>
      {pupil.name}
    </span>
  );
}
