import { classOfOperation } from './queue';

const before = "OLD.donnees ->> 'annee_scolaire'";
const now = "NEW.donnees ->> 'annee_scolaire'";
const ofClass = 'classroom_id = NEW.classroom_id';
const relabelled = `donnees = CASE WHEN json_valid(donnees) THEN json_set(donnees, '$.annee_scolaire', ${now}) ELSE donnees END`;

/** Moves rows whose key ends with class and year. */
const moveKey = (table: string, column: string, start: string) => `
  DELETE FROM ${table} WHERE ${column} = '${start}:' || NEW.classroom_id || '|' || (${now})
    AND EXISTS (SELECT 1 FROM ${table} WHERE ${column} = '${start}:' || NEW.classroom_id || '|' || (${before}));
  UPDATE ${table} SET ${column} = '${start}:' || NEW.classroom_id || '|' || (${now})
    WHERE ${column} = '${start}:' || NEW.classroom_id || '|' || (${before});`;

/**
 * A class is in one school year, and its marks with it, also those that wait to be sent: where the year is corrected, here or
 * on another phone, they follow; what was left of that year from before is old. A trigger, since the row of a class is
 * written in several places.
 */
export const marksFollowYear = `CREATE TRIGGER notes_suivent_annee AFTER UPDATE OF donnees ON classes
WHEN json_valid(OLD.donnees) AND json_valid(NEW.donnees) AND ${before} != ${now}
BEGIN
  DELETE FROM notes WHERE ${ofClass} AND annee_scolaire = ${now} AND (etat_local = 'synchronise' OR EXISTS (
    SELECT 1 FROM notes AS moved WHERE moved.student_id = notes.student_id AND moved.annee_scolaire = ${before}
    AND moved.type_evaluation = notes.type_evaluation AND moved.discipline = notes.discipline));
  UPDATE notes SET annee_scolaire = ${now}, ${relabelled} WHERE ${ofClass} AND annee_scolaire = ${before};
  DELETE FROM appreciations WHERE ${ofClass} AND annee_scolaire = ${now} AND (etat_local = 'synchronise' OR EXISTS (
    SELECT 1 FROM appreciations AS moved
    WHERE moved.student_id = appreciations.student_id AND moved.annee_scolaire = ${before}));
  UPDATE appreciations SET annee_scolaire = ${now} WHERE ${ofClass} AND annee_scolaire = ${before};
  UPDATE operations SET ${relabelled}, cle = replace(cle, '|' || (${before}), '|' || (${now}))
    WHERE ${classOfOperation} = NEW.classroom_id
    AND type IN ('enregistrer_note', 'effacer_note', 'enregistrer_appreciation');
  ${moveKey('synchronisations', 'portee', 'notes')}
  ${moveKey('meta', 'cle', 'notes_locales_completes')}
END`;
