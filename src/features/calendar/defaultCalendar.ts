import { parseSchoolCalendar, type SchoolCalendar } from './schoolCalendar';

/** The years that the application knows before it has ever reached the backend: each release adds those published since. */
export const defaultCalendar: SchoolCalendar = parseSchoolCalendar({
  annees: {
    '2026-2027': {
      annee: '2026-2027',
      theme: "Ensemble, restaurons la confiance pour transformer durablement l'école",
      rentree: '2026-09-14',
      trimestres: [
        { nom: '1er trimestre', debut: '2026-09-14', fin: '2026-12-04' },
        { nom: '2e trimestre', debut: '2026-12-07', fin: '2027-03-12' },
        { nom: '3e trimestre', debut: '2027-03-15', fin: '2027-06-11' },
      ],
      conges: [
        { nom: 'Congés de Toussaint', debut: '2026-10-23', fin: '2026-11-01' },
        { nom: 'Congés de Noël et du Nouvel An', debut: '2026-12-18', fin: '2027-01-03' },
        { nom: 'Congés de février', debut: '2027-02-05', fin: '2027-02-14' },
        { nom: 'Congés de Pâques', debut: '2027-03-19', fin: '2027-04-04' },
        { nom: 'Grandes vacances', debut: '2027-07-30', fin: '2027-09-12' },
      ],
      evaluations: {
        'CP1-CM1': [
          { type: 'Composition 1', libelle: 'Composition n° 1', date: '2026-12-10' },
          { type: 'Composition 2', libelle: 'Composition n° 2', date: '2027-02-04' },
          { type: 'Composition 3', libelle: 'Composition n° 3', date: '2027-04-06' },
          { type: 'Composition de passage', libelle: 'Composition de passage', date: '2027-06-03' },
        ],
        CM2: [
          { type: 'Composition 1', libelle: 'Composition n° 1', date: '2026-12-10' },
          { type: 'Composition 2', libelle: 'Composition n° 2', date: '2027-02-04' },
          { type: 'Examen blanc 1', libelle: 'Examen blanc n° 1', date: '2027-04-08' },
          { type: 'Examen blanc 2', libelle: 'Examen blanc n° 2', date: '2027-05-20' },
          { type: 'CEPE', libelle: 'Examen à grand tirage (CEPE)', date: null },
          { type: 'Proclamation', libelle: 'Proclamation des résultats', date: null },
        ],
      },
    },
  },
});
