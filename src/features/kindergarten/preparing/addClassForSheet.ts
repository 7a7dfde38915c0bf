import { addClass, addSchool, classDisplayName, classHub } from '../../schools';
import type { KindergartenHome } from '../home/KindergartenHome';

/** Lets the teacher add the class that the section lacks, and goes on with it. */
export async function addClassForSheet(home: KindergartenHome): Promise<void> {
  const { app } = home;
  const { section } = home.state.value;
  const { schools } = await app.service(classHub).classes();
  if (schools.length > 0 || (await addSchool(app))) await addClass(app, section);
  if (!home.isShown()) return;
  await home.load(section);
  const { current } = home.state.value;
  app.navigator.showTimedMessage(
    current
      ? `Classe ${classDisplayName(current) || section} ajoutée : vous pouvez générer la fiche.`
      : `Aucune classe ${section} n'a été ajoutée.`,
  );
}
