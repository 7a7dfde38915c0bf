/*
 * Shows what belongs to the chosen session and lets the teacher swap its activity, method or text.
 * Everything is looked up anew from the programme on each drawing; the component holds no state of
 * its own. The ids in `sheet` select the activity and method, and `proposalUsed` decides whether
 * the ready-made proposal still fits those choices. A change made in a field goes through
 * `changeSheet` into the state of the home, and the next drawing reflects it.
 */
import { Blocks, Footprints } from 'lucide';
import { ExpandableSection } from '../../../ui/cards/ExpandableSection';
import { NoteBox } from '../../../ui/cards/NoteBox';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { Select } from '../../../ui/fields/Select';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { PupilSheetButton } from '../../documents';
import type { TabProps } from '../home/tabs';
import { stepsOfMethod } from '../programme/programme';
import { sourceTitle } from '../programme/sourceText';
import css from './preparing.module.css';
import { changeSheet } from './prepareKindergartenSheet';
import { proposalUsed, type SheetChoice } from './sheetChoice';

/**
 * The option labels take their letter from 'ABC', so a limit above three needs more letters there:
 * a fourth text would read "undefined – …".
 */
const textsOffered = 3;

/** What the guide has for a session: its course, what to bring along, a text to learn, a sheet for the pupils. */
export function SessionMaterial({ home, state, sessionId }: TabProps & { sessionId: string }) {
  const { programme, section, discipline, sheet, busy } = state;
  const proposal = programme.proposalForSession(sessionId);
  // One flag steers four things: the note at the top, the source of the material, whether texts
  // are offered, and the warning under the method. A proposal that exists but is not ready is what
  // brings up that warning.
  const isReady = proposalUsed(proposal, sheet);
  const activities = programme.baseOfSectionDiscipline(section, discipline)?.activites_guide ?? [];
  // Undefined while no activity is chosen, or when the id is not in the list of this section and
  // discipline. The field then shows no value and the instructions are left out.
  const activity = activities.find(({ id }) => id === sheet.activityId);
  const methods = programme.methodsOfDiscipline(discipline);
  const method = methods.find(({ id }) => id === sheet.methodId);
  // The material of a ready proposal comes first. If it is missing or blank after trimming, the
  // text falls back to the supports of the chosen activity, and an empty result hides the line.
  const material = (isReady && proposal?.materiel?.trim()) || sourceTitle(activity?.supports_source);
  // `sheet.textIndex` counts from 0 within this shortened list, so 1 shows the text labelled B. An
  // index beyond the list shows an empty paragraph. In the text, " / " marks the end of a verse
  // and becomes a line break.
  const texts = (isReady && proposal?.textes_proposes?.slice(0, textsOffered)) || [];
  const lesson = programme.lessonsOfSectionDiscipline(section, discipline).find(({ id }) => id === state.lessonId);
  const change = (changes: Partial<SheetChoice>) => changeSheet(home, changes);
  return (
    <>
      <NoteBox
        text={
          isReady
            ? "Déroulement complet prêt : activités de l'enseignant, stratégies et activités des enfants. Vous pourrez tout modifier dans l'éditeur."
            : "Fiche à compléter dans l'éditeur : les activités des enfants sont à écrire."
        }
      />
      <SurfaceCard>
        <div className={css.fields}>
          {material && <p className="emphasis">{frenchSpaces(`Matériel à préparer : ${material}`)}</p>}
          {texts.length > 0 && (
            <>
              <Select
                label="Texte à apprendre"
                options={texts.map(({ titre }, index) => ({ value: index, label: `${'ABC'[index]} – ${titre}` }))}
                value={sheet.textIndex}
                onChange={(textIndex) => change({ textIndex })}
                disabled={busy}
                testId="texte_a_apprendre"
              />
              <p className={css.poem}>{frenchSpaces(texts[sheet.textIndex]?.texte.replaceAll(' / ', '\n') ?? '')}</p>
            </>
          )}
          <PupilSheetButton
            asset={proposal?.feuille_eleve}
            level={section}
            lesson={sourceTitle(lesson?.titre_source)}
          />
        </div>
      </SurfaceCard>
      <ExpandableSection asCard title="Changer l'activité ou la démarche" testId="changer_activite">
        <div className={css.fields}>
          <Select
            label="Activité"
            icon={Blocks}
            options={activities.map((one) => ({
              value: one.id,
              label: sourceTitle(one.contenus_source) || sourceTitle(one.lecon_entete_source),
            }))}
            value={activity?.id}
            onChange={(activityId) => change({ activityId })}
            disabled={busy}
            testId="activite_guide"
          />
          {activity && (
            <p className="body-text">{frenchSpaces(`Consignes : ${sourceTitle(activity.consignes_source)}`)}</p>
          )}
          <Select
            label="Démarche"
            icon={Footprints}
            options={methods.map(({ id, activite }) => ({ value: id, label: activite }))}
            value={method?.id}
            onChange={(methodId) => change({ methodId })}
            disabled={busy}
            testId="demarche"
          />
          {method && (
            <ul className="body-text">
              {stepsOfMethod(method, section).map((step) => (
                <li key={step}>{frenchSpaces(`• ${sourceTitle(step)}`)}</li>
              ))}
            </ul>
          )}
          {proposal && !isReady && (
            <NoteBox
              warning
              text="En changeant l'activité ou la démarche, le déroulement prêt n'est plus utilisé : la fiche sera à compléter."
            />
          )}
        </div>
      </ExpandableSection>
    </>
  );
}
