/*
 * Lets the teacher choose the active school or the active class in a sheet, and stores the choice
 * in the matching service. Both ways go through choose(), which shows the sheet and waits for its
 * answer: the value of an option, or a mark that leads to the classes route. An empty list shows
 * NoneYet, whose button gives that mark. Callers learn of the new choice from the services'
 * notifiers, not from a returned value.
 */
import { Building, GraduationCap } from 'lucide';
import type { App } from '../../app';
import { activeClassLabel } from '../../core/activeClass';
import { preparedSchoolYear } from '../../core/schoolYears';
import { routes } from '../../routes';
import { BigButton } from '../../ui/BigButton';
import type { Option } from '../../ui/choices/ChoiceGroup';
import { ChoiceSheet, type ChoiceSheetProps } from '../../ui/dialogs/ChoiceSheet';
import type { Icon } from '../../ui/icons/AppIcon';
import { useRoute } from '../../ui/navigator';
import { EmptyState } from '../../ui/states/EmptyState';
import { activeClass, activeClassOf, activeSchool, classHub, thisYearFirst, type ClassEntry } from '../schools';

/** The school whose name stands in documents. */
export async function chooseSchool(app: App): Promise<void> {
  const service = app.service(activeSchool);
  const chosen = await choose(app, {
    icon: Building,
    title: 'Établissement actif',
    subtitle: 'Son nom apparaît dans les fiches générées.',
    options: service.schools.value.map(({ school_id, nom, annee_scolaire }) => ({
      value: school_id,
      label: nom ?? '',
      description: annee_scolaire ?? '',
    })),
    current: service.current.value?.school_id,
    emptyContent: (
      <NoneYet
        message="Aucune école enregistrée pour l'instant."
        icon={Building}
        label="Ajouter une école dans Mes classes"
      />
    ),
  });
  // A dismissed sheet and a detour to the classes both end as undefined, and the school in use
  // then stays.
  if (chosen) await service.activateSchool(chosen);
}

/** The class for which the tools offer their contents. */
export async function chooseClass(app: App): Promise<void> {
  const service = app.service(activeClass);
  const { entries } = await app.service(classHub).classes();
  const active = service.activeClassNotifier.value;
  const chosen = await choose(app, {
    icon: GraduationCap,
    title: 'Classe active',
    subtitle: "L'application vous propose les contenus du niveau de cette classe.",
    note: 'Préparer une fiche, Proposition de sujets, Exercices, Programme… suivent la classe active.',
    options: classOptions(thisYearFirst(entries, preparedSchoolYear(app.platform.clock.today()))),
    current: active && keyOf(active),
    emptyContent: (
      <NoneYet
        message="Aucune classe enregistrée pour l'instant."
        icon={GraduationCap}
        label="Créer ma classe dans Mes classes"
      />
    ),
  });
  // The sheet answers with a key, but the service wants the whole entry, so it is looked up again.
  // Without a choice, `chosen` is undefined and equals no key, so nothing is stored.
  const entry = entries.find((one) => keyOf(activeClassOf(one)) === chosen);
  if (entry) await service.rememberLastClass(entry);
}

/** Classes tell their school as soon as there are several. */
function classOptions(entries: readonly ClassEntry[]): Option<string>[] {
  // Two classes of one school make a set of size 1, and the label is just « CE1 A ». With a class
  // in a second school it becomes « CE1 A · EPP Plateau ».
  const several = new Set(entries.map(({ schoolId }) => schoolId)).size > 1;
  return entries.map((entry) => {
    const shown = activeClassOf(entry);
    return {
      value: keyOf(shown),
      label: [activeClassLabel(shown), several && entry.schoolName].filter(Boolean).join(' · '),
      description: [shown.level, entry.schoolYear, entry.contents].filter(Boolean).join(' · '),
    };
  });
}
/**
 * Both ids, so that equal class ids in two schools stay apart: school S1 and class C2 give
 * `S1|C2`. The options, the current mark and the search after the choice must all use this form.
 */
const keyOf = ({ schoolId, classId }: { schoolId: string; classId: string }) => `${schoolId}|${classId}`;

/**
 * A symbol equals no string, so it cannot be mistaken for the value of an option.
 */
const toClasses = Symbol('Mes classes');

/** Nothing where the teacher chose nothing, or went to add what was missing. */
async function choose(app: App, sheet: ChoiceSheetProps<string>): Promise<string | undefined> {
  const answer = await app.navigator.show<string | typeof toClasses>(<ChoiceSheet {...sheet} />);
  if (answer !== toClasses) return answer;
  await app.navigator.open(routes.classes);
  return undefined;
}

function NoneYet({ message, icon, label }: { message: string; icon: Icon; label: string }) {
  // The route here is that of the sheet around it: closing it with toClasses gives choose() its
  // answer, and only then are the classes opened.
  const { close } = useRoute();
  return (
    <EmptyState
      icon={icon}
      message={message}
      action={<BigButton icon={icon} label={label} onTap={() => close(toClasses)} />}
    />
  );
}
