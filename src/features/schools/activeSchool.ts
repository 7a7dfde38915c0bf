import { apiPath } from '../../api/apiPath';
import type { App } from '../../app';
import { inTurn } from '../../core/inTurn';
import { Notifier } from '../../core/notifier';
import { oneMoreRun } from '../../core/oneMoreRun';
import { preparedSchoolYear } from '../../core/schoolYears';
import { failureText } from '../../data/client/apiClient';
import { knownSchools, listSchools } from '../../data/client/schoolData';
import { createSchool, updateSchool } from '../../data/client/schoolEdits';
import { isJsonMap, readJsonMap, textOf } from '../../data/json';
import { hasPendingCreation } from '../../data/mainStore/queue';
import { readSchoolList } from '../../data/mainStore/reading';
import type { SchoolRecord } from '../../data/records';
import { teacherProfile } from '../../data/teacherProfile';
import { activeClass } from './activeClass';
import { classHub } from './classHub';
import { existsAlready } from './entered';
import { activeSchoolFromJson, reconcileSchool, type ActiveSchool } from './reconcileSchool';
import { schoolsMatchingName } from './schoolNames';

const storedKey = 'ecole_active_v1';
/** The school typed in the profile while it could not be found or made among the teacher's schools. */
const unlinkedKey = 'ecole_profil_a_relier';

/** The active school that was put away: another took its place, until it comes back or the teacher chooses. */
const putAwayKey = 'ecole_active_supprimee';

/** What became of a school's name typed in the profile. */
export type ProfileSchoolOutcome = 'creee' | 'choisie' | 'renommee' | 'inchangee';

/**
 * The school that the teacher works in, on this phone first: `app.service(activeSchool).current`. The backend, the list
 * of schools and the teacher's profile follow it as soon as they can.
 */
export const activeSchool = (app: App): ActiveSchoolState => new ActiveSchoolState(app);

class ActiveSchoolState {
  readonly current = new Notifier<ActiveSchool | undefined>(undefined);
  /** The teacher's schools as last read; empty before the first reading. */
  readonly schools = new Notifier<readonly SchoolRecord[]>([]);
  /** The backend does not know the choice yet. */
  #toSend = false;
  #sending = false;
  /** Counts the teacher's choices: what was begun before the last one has nothing to say any more. */
  #choices = 0;
  readonly #oneAtATime = inTurn();

  constructor(private readonly app: App) {
    const stored = readJsonMap(app.platform.preferences.getText(storedKey));
    const id = textOf(stored?.['school_id']);
    if (!stored || !id) return;
    this.current.value = activeSchoolFromJson({ ...stored, school_id: id });
    this.#toSend = stored['a_envoyer'] === true;
  }

  /** At the start of the application, once the profile is loaded. */
  start(): void {
    // A school made on this phone can be chosen at the backend once it has arrived there.
    this.app.sync.status.subscribe(() => {
      if (this.app.sync.status.value?.state === 'aJour') void this.#send();
    });
    void this.refreshActiveSchool();
  }

  /** Brings the schools and the choice up to date. Never fails; what can't be reached leaves everything as it is. */
  readonly refreshActiveSchool = oneMoreRun(() => this.#refresh().catch(() => {}));

  /** The teacher chose one of the schools. It holds at once; the backend hears of it when it can. */
  async activateSchool(id: string): Promise<void> {
    const record = this.schools.value.find((school) => school.school_id === id);
    if (!record) return;
    this.#choices++;
    this.#toSend = true;
    this.current.value = activeSchoolFromJson(record);
    const { preferences } = this.app.platform;
    await Promise.all([unlinkedKey, putAwayKey].map((key) => preferences.remove(key)));
    await this.#persistActiveSchool();
    void this.#send();
  }

  /** A new school, of the profile's school year, in which the teacher works from now on. */
  async createAndActivateSchool(name: string): Promise<void> {
    const { api, platform } = this.app;
    const year =
      this.#profile.currentTeacherProfile.value.schoolYear.trim() || preparedSchoolYear(platform.clock.today());
    const choices = this.#choices;
    const school = await createSchool(api, { nom: name.trim(), annee_scolaire: year });
    this.schools.value = [...this.schools.value, school];
    if (choices === this.#choices) await this.activateSchool(school.school_id);
    await this.app.service(classHub).reread(); // its first class is most often added next
  }

  /**
   * Makes the school named in the profile the active one: by its new name where `rename` says so, else by finding or
   * creating it. Where that fails, or several schools bear the name, it is tried again at each refresh until the teacher
   * chooses a school; the profile keeps what was typed.
   */
  async applyProfileSchoolName(name: string, rename = false): Promise<ProfileSchoolOutcome> {
    const nom = name.trim();
    const { preferences } = this.app.platform;
    if (!nom || nom === this.current.value?.nom) {
      await preferences.remove(unlinkedKey); // a name typed before no longer counts
      return 'inchangee';
    }
    const noted = preferences.setText(unlinkedKey, JSON.stringify({ nom, renommer: rename }));
    return this.#oneAtATime(async () => {
      await noted;
      return this.#link(nom, rename);
    });
  }

  /** Ends once the school that was just named in the profile is among the classes': on a busy phone that takes a while. */
  linked = (): Promise<void> => this.#oneAtATime(() => Promise.resolve());

  /** What a name typed in place of the active school's can mean. */
  meaningsOf(name: string): readonly ('autre' | 'renommer')[] {
    const active = this.current.value;
    if (!active || this.#isTaken(active, name)) return ['autre'];
    const isNewSpelling =
      schoolsMatchingName([{ ...active }], name).length > 0 &&
      schoolsMatchingName(this.#beside(active), name).length === 0;
    return isNewSpelling ? ['renommer'] : ['autre', 'renommer'];
  }

  /** Two schools of one name and year could not be told apart. */
  #isTaken = (active: ActiveSchool, nom: string): boolean =>
    existsAlready(this.#beside(active), { nom, annee_scolaire: active.annee_scolaire });
  #beside = ({ school_id }: ActiveSchool) => this.schools.value.filter((school) => school.school_id !== school_id);

  /** Typed in the profile, and no school of the teacher yet. */
  get awaitedName(): string | undefined {
    return this.#unlinked?.nom;
  }

  get #profile() {
    return this.app.service(teacherProfile);
  }
  get #unlinked() {
    const stored = readJsonMap(this.app.platform.preferences.getText(unlinkedKey));
    const nom = textOf(stored?.['nom']);
    return nom ? { nom, rename: stored?.['renommer'] === true } : undefined;
  }

  async #link(nom: string, rename: boolean): Promise<ProfileSchoolOutcome> {
    const { api, platform } = this.app;
    // Without the list every name would look new.
    this.schools.value = await knownSchools(api);
    const active = this.current.value;
    if (rename && active && !this.#isTaken(active, nom)) {
      const { school_id } = active;
      await updateSchool(api, school_id, { nom });
      this.#choices++;
      this.schools.value = this.schools.value.map((school) =>
        school.school_id === school_id ? { ...school, nom } : school,
      );
      this.current.value = { ...active, nom };
      await platform.preferences.remove(unlinkedKey);
      await this.#persistActiveSchool();
      await this.app.service(classHub).reread(); // classes and documents bear its name
      return 'renommee';
    }
    const [match, ...others] = schoolsMatchingName(this.schools.value, nom);
    if (others.length > 0) return 'inchangee';
    await (match ? this.activateSchool(match.school_id) : this.createAndActivateSchool(nom));
    return match ? 'choisie' : 'creee';
  }

  async #refresh(): Promise<void> {
    const choices = this.#choices;
    // What the phone knows is there at once, however slow the network.
    const store = this.schools.value.length === 0 && (await this.app.api.getMainStore());
    if (store) this.schools.value = await readSchoolList(store);
    const { value: schools } = await listSchools(this.app.api);
    const waits = this.#toSend;
    await this.#send();
    const chosenThere = waits ? undefined : await this.#chosenThere();
    await this.#oneAtATime(async () => {
      if (choices !== this.#choices) {
        void this.refreshActiveSchool();
        return;
      }
      this.schools.value = schools;
      const unlinked = this.#unlinked;
      if (unlinked && (await this.#link(unlinked.nom, unlinked.rename)) !== 'inchangee') return;
      const profileSchool = this.#profile.currentTeacherProfile.value.school;
      const ofClass = this.app.service(activeClass).activeClassNotifier.value?.schoolId;
      const { preferences } = this.app.platform;
      const putAway = preferences.getText(putAwayKey);
      if (schools.some(({ school_id }) => school_id === putAway)) return this.activateSchool(putAway!);
      const before = this.current.value;
      const settled = reconcileSchool({ schools, current: this.current.value, chosenThere, profileSchool, ofClass });
      if ('activate' in settled) {
        await this.activateSchool(settled.activate);
        if (before) await preferences.setText(putAwayKey, before.school_id);
        return;
      }
      if ('create' in settled) return this.createAndActivateSchool(settled.create);
      const { keep } = settled;
      if (!keep) this.#toSend = false;
      if (JSON.stringify(keep) !== JSON.stringify(this.current.value)) this.current.value = keep;
      await this.#persistActiveSchool();
    });
  }

  async #chosenThere(): Promise<string | undefined> {
    const { api, identity } = this.app;
    const id = await identity.getDeviceId();
    const answer = await api.get(apiPath`/settings?device_id=${id}`, '').catch(() => undefined);
    const settings = answer?.['reglages'];
    return isJsonMap(settings) ? textOf(settings['ecole_active_id']) : undefined;
  }

  async #send(): Promise<void> {
    const { api, identity } = this.app;
    const school = this.current.value;
    if (!school || !this.#toSend || this.#sending) return;
    this.#sending = true;
    try {
      const store = await api.getMainStore();
      if (store && (await hasPendingCreation(store, { schoolId: school.school_id }))) return;
      const body = { device_id: await identity.getDeviceId(), school_id: school.school_id };
      await api.post('/settings/ecole-active', body, failureText('La mise à jour des réglages'));
      if (this.current.value?.school_id !== school.school_id) return;
      this.#toSend = false;
      await this.#persistActiveSchool();
    } catch {
      // It is sent at the next occasion.
    } finally {
      this.#sending = false;
      if (this.current.value?.school_id !== school.school_id) void this.#send();
    }
  }

  /** On the phone, and in the head of every document. */
  async #persistActiveSchool(): Promise<void> {
    const { preferences } = this.app.platform;
    const school = this.current.value;
    if (!school) {
      await preferences.remove(storedKey);
      return;
    }
    await preferences.setText(storedKey, JSON.stringify({ ...school, a_envoyer: this.#toSend }));
    const { nom } = school;
    if (nom && !this.#unlinked && nom !== this.#profile.currentTeacherProfile.value.school)
      await this.#profile.saveTeacherProfileFields({ school: nom }).catch(() => {}); // it holds until the next start
  }
}
