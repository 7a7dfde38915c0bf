import * as v from 'valibot';
import { kindergartenLevels } from '../../src/core/levels';
import { account } from '../http/route';
import { deviceId, integer, text } from '../http/shapes';
import { composeKindergartenSheet, kindergartenProgramme } from '../sheets/kindergarten';
import { addSheet } from './sheets';

const choix = v.strictObject({
  niveau: v.picklist(kindergartenLevels),
  discipline: text,
  lecon_id: text,
  seance_id: text,
  activite_id: text,
  methode_id: text,
});

/** The kindergarten's own way to ask for a lesson sheet. */
export const kindergartenSheetRoutes = [
  account(
    'POST /maternelle/fiches/generer',
    {
      body: {
        device_id: deviceId,
        choix,
        champs_entete: v.strictObject({ Date: text, NumeroFiche: text, Duree: text, Semaine: text }),
        texte: v.optional(v.pipe(integer, v.minValue(1))),
        // The lesson of the timetable that it is for, when that begins, and the last day on which the session is held.
        ...{ creneau: v.optional(text), heure: v.optional(text), dernier_jour: v.optional(v.pipe(text, v.isoDate())) },
        school_id: text,
        classroom_id: text,
        ecole: v.optional(text),
      },
    },
    ({ body, ...work }) => {
      const { classroom_id, champs_entete, texte = 0, creneau, heure, dernier_jour } = body;
      const programme = kindergartenProgramme(work.content);
      const content = composeKindergartenSheet(programme, body.choix, champs_entete, texte);
      const written = JSON.stringify(content);
      // a request repeated after a lost answer gives the same sheet
      const [known] = work.data.sheets.where(
        ({ account: owner, active, record, contenu }) =>
          owner === work.account &&
          active &&
          record.classroom_id === classroom_id &&
          JSON.stringify(contenu) === written,
      );
      const { contenu, record } =
        known ?? addSheet(work, content, { classroom_id, checked: true, creneau, heure, dernier_jour });
      const { fiche_id, date_generation } = record;
      return Response.json({ status: 'SUCCESS', data: { fiche: contenu, fiche_id, date_generation } });
    },
  ),
];
