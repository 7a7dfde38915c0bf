import { account, type Work } from '../http/route';
import { deviceId } from '../http/shapes';

export const trashRoutes = [
  account('GET /corbeille', { query: { device_id: deviceId } }, (call) => ({ corbeille: trash(call) })),
];

/** What was put away by itself; what lies in a class or school that was put away comes back with it. */
function trash({ data, account: owner }: Work) {
  const schools = new Map(
    data.schools.where((school) => school.account === owner).map(({ record }) => [record.school_id, record]),
  );
  const classes = new Map(
    data.classes
      .where(({ record }) => schools.has(record.school_id))
      .map(({ record }) => [record.classroom_id, record]),
  );
  const inUse = new Set([...classes.values()].flatMap(({ active, school_id }) => (active ? school_id : [])));
  const used = new Set([...classes.values()].map(({ school_id }) => school_id));
  /** It comes back with any of its classes, and has nothing else. */
  const isEmptied = (id: string) => used.has(id) && !inUse.has(id);
  return {
    ecoles: [...schools.values()].filter(({ active, school_id }) => !active && !isEmptied(school_id)),
    classes: [...classes.values()].flatMap((record) => {
      const school = schools.get(record.school_id)!;
      return !record.active && (school.active || isEmptied(school.school_id))
        ? [{ ...record, nom_ecole: school.nom }]
        : [];
    }),
    eleves: data.pupils.all().flatMap(({ record, version }) => {
      const classroom = classes.get(record.classroom_id);
      const school = classroom && schools.get(classroom.school_id);
      if (record.active || !classroom?.active || !school?.active) return [];
      return [{ ...record, nom_classe: classroom.nom, nom_ecole: school.nom, _version: version }];
    }),
    fiches: data.sheets.where((sheet) => sheet.account === owner && !sheet.active).map(({ record }) => record),
  };
}
