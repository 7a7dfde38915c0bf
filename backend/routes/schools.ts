/*
 * Lists, creates, changes, archives and restores the schools of an account. Every change goes
 * through `changeSchool`, which finds the school by its owner, makes the next version, checks it
 * and only then stores it. `ownSchool` is also the check that other routes make before they touch
 * a school.
 */
import * as v from 'valibot';
import { newLocalId } from '../../src/core/random';
import type { School, SchoolRecord } from '../data/model';
import { own } from '../data/owners';
import { firstVersion, given, nextVersion } from '../data/records';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { deviceId, doublons, text, year } from '../http/shapes';

const fields = { nom: text, annee_scolaire: year, code_ecole: v.nullable(text), localite: v.nullable(text) };
/**
 * For a change, name and year may be null as well, but each key must still be sent.
 */
const changes = { ...fields, nom: v.nullable(text), annee_scolaire: v.nullable(year) };
const ofDevice = { device_id: deviceId };

export const schoolRoutes = [
  account('GET /schools', { query: ofDevice }, (call) => ({ ecoles: schoolsOf(call).map(({ record }) => record) })),
  account('POST /schools', { body: { ...ofDevice, ...fields } }, (call) => ({
    ecole: createSchool(call, { ...call.body, school_id: newLocalId(call.random, 'SCH-') }).record,
  })),
  account('POST /schools/:school', { body: changes }, (call) => ({
    ecole: changeSchool(call, call.params.school, given(call.body)).record,
  })),
  account('POST /schools/:school/archiver', { body: { doublons } }, (call) => {
    changeSchool(call, call.params.school, { active: false, doublons: call.body.doublons });
  }),
  account('POST /schools/:school/restaurer', {}, (call) => {
    changeSchool(call, call.params.school, { active: true });
  }),
];

/**
 * Archived schools are left out of this list, though `ownSchool` still finds them by id.
 */
const schoolsOf = ({ data, account: owner }: Work): School[] =>
  data.schools.where((school) => school.account === owner && school.record.active);

/**
 * Does not look at `active`, since restoring must reach an archived school; whoever needs one in
 * use tests that himself.
 */
export function ownSchool(work: Work, id: string): School {
  const school = own(work, work.data.schools, id);
  if (!school) throw new Refusal('Cette école est introuvable : elle a peut-être été supprimée.', 'ECOLE_INCONNUE');
  return school;
}

export function createSchool(work: Work, given: Omit<SchoolRecord, 'active'>): School {
  // Picked one by one because the route passes its whole body: `device_id` would otherwise end up
  // in the stored record.
  const { school_id, nom, annee_scolaire, code_ecole, localite } = given;
  requireNames(given);
  const record = { school_id, nom, annee_scolaire, code_ecole, localite, active: true };
  return work.data.schools.set(school_id, { account: work.account, ...firstVersion(record) });
}

export function changeSchool(work: Work, id: string, fields: Partial<SchoolRecord>): School {
  const changed = nextVersion(ownSchool(work, id), fields);
  // Looks at the record after the change, so archiving, which sends no name, is judged by the
  // stored one. A refusal here leaves the stored school as it was.
  requireNames(changed.record);
  return work.data.schools.set(id, changed);
}

/**
 * Spaces alone count as empty: '  ' trims to '' and is refused.
 */
function requireNames({ nom, annee_scolaire }: { nom: string; annee_scolaire: string }): void {
  if (!nom.trim()) throw new Refusal("Le nom de l'école est obligatoire");
  if (!annee_scolaire.trim()) throw new Refusal("L'année scolaire est obligatoire");
}
