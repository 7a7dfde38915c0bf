/*
 * Tests how the texts of a sheet are read and how corrections to it are recorded, merged and
 * applied. Most tests follow one path: a draft is opened on a small lesson and changed, its
 * corrections or news are merged with what was saved, and the result is applied to the untouched
 * lesson. Each line of that lesson has one letter as its instruction, so a string such as 'bXdcef'
 * tells the order, the losses and the additions at once. Numbers of added lines are drawn at
 * random and are therefore read back or compared, not written down.
 */
import { describe, expect, it } from 'vitest';
import { seededRandom } from '../../../platform/simulated/seededRandom';
import { applyCorrections } from './applyCorrections';
import { initialCells, splitSession } from './cells';
import { cellText } from './cellText';
import { deepMergeMaps, mergeCorrections } from './corrections';
import { SheetDraft } from './draft';
import { phaseNumeral, splitRoleFromStepLabel } from './phases';
import { resumeCorrections } from './resumeCorrections';
import type { LessonSheet } from './sheet';

/**
 * The extra fields come last and may replace the ones before them.
 */
const row = (phase: string, consigne = phase, more: object = {}) => ({ phase, consigne, production: '', ...more });
/**
 * Places 0 and 1 are part I, 2 to 4 part II and 5 part III. Step titles begin at 0, 2, 4 and 5;
 * the tests below count on these places.
 */
const lesson: LessonSheet = {
  modele: 'A_CP',
  en_tete: { Theme: 'La vie', Seance: '1', Position: 'non_determine' },
  habiletes_contenus: [{ habilete: 'Lire', contenu: 'un mot' }],
  deroulement: [
    row('I. Présentation : Rappel', 'a'),
    row('I. Présentation : Rappel', 'b'),
    row('II. Développement : Recherche', 'c'),
    row('II. Développement : Recherche', 'd'),
    row('II. Développement : Synthèse', 'e'),
    row('III. Évaluation : Exercice', 'f'),
  ],
};
/**
 * One generator serves all drafts of these tests, so two drafts of the same lesson draw different
 * numbers for their added lines.
 */
const random = seededRandom(1);
const draftOf = (sheet: LessonSheet) => new SheetDraft(sheet, random);
const instructions = (sheet: LessonSheet) =>
  (sheet['deroulement'] as { consigne: string }[]).map(({ consigne }) => consigne).join('');
/** The sheet as it is opened the next time. */
const kept = (draft: SheetDraft) => applyCorrections(draft.sheet, draft.corrections());

describe('the texts of a sheet', () => {
  it('never show what was not determined', () => {
    // Case, accents, separators and endings make no difference to whether a value counts as not
    // determined.
    for (const value of ['Non déterminé', 'NON_DETERMINEES', 'non-determine', null]) expect(cellText(value)).toBe('');
    // In a map the entries without a value go, and the names of the others become capitalised
    // labels.
    expect(cellText({ livre: 'page 3', cahier: 'non_determine', ardoise: '' })).toBe('Livre : page 3');
    expect(cellText(['craie', 'Non déterminée', 12])).toBe('craie, 12');
  });

  // A numeral before the colon decides first, then the name. 'Phase 3' has neither, so the text
  // after the colon makes it part III. An empty phase belongs to part I.
  it.each([
    ['I- Pré-requis : Rappel', 'I'],
    ['Présentation', 'I'],
    ['', 'I'],
    ['II- Développement : Étape 1', 'II'],
    ['Développement', 'II'],
    ['Phase 3 : Évaluation', 'III'],
    ['Évaluation : Exercice', 'III'],
  ])('%s belongs to part %s', (phase, part) => expect(phaseNumeral(phase)).toBe(part));

  it('tell the step from who acts', () => {
    // The role is cut off together with the three characters ' - ' before it; the colon within the
    // step stays.
    expect(splitRoleFromStepLabel('Étape 2 : Découverte - je fais')).toEqual({
      step: 'Étape 2 : Découverte',
      role: 'je fais',
    });
    // Without 'Étape' at its start, a text counts as a role and not as a step.
    expect(splitRoleFromStepLabel('Tu fais')).toEqual({ step: undefined, role: 'Tu fais' });
    expect(splitRoleFromStepLabel('Étape 3')).toEqual({ step: 'Étape 3', role: undefined });
    // The spaces around the slash go, so that the session reads the same however it was typed.
    expect(splitSession('Séance 2 / 5 : Lecture')).toEqual({ session: '2/5', text: 'Lecture' });
    expect(splitSession('Lecture')).toEqual({ session: undefined, text: 'Lecture' });
  });

  it('sort the documents of model B into supports, material and documents', () => {
    // The material named among the documents wins over 'ardoise' from the header, and the
    // undetermined guide appears nowhere. The model is recognised in small letters too.
    const Documents = { Supports_didactiques: 'affiche', Matériel: 'craie', Livre: 'page 2', Guide: 'non déterminé' };
    const { texts } = initialCells({ modele: 'b_pnapas', en_tete: { Documents, Materiels: 'ardoise' } });
    expect(texts.get('en_tete.Support')).toBe('affiche');
    expect(texts.get('en_tete.Materiels')).toBe('craie');
    expect(texts.get('en_tete.Documents')).toBe('page 2');
  });
});

describe('corrections', () => {
  it('hold only what changed, and give the same sheet when they are applied', () => {
    const draft = draftOf(lesson);
    expect(draft.corrections()).toEqual({});
    draft.edit('en_tete.Theme', 'La ville');
    draft.edit('der.2.consigne', 'C');
    draft.edit('hab.0.contenu', 'une phrase');
    // Lines and skills are keyed by their rank, and only the changed field is told, not the whole
    // line.
    expect(draft.corrections()).toEqual({
      en_tete: { Theme: 'La ville' },
      deroulement: { 2: { consigne: 'C' } },
      habiletes_contenus: { 0: { contenu: 'une phrase' } },
    });
    expect(instructions(kept(draft))).toBe('abCdef');
  });

  it('keep lines moved, added and deleted over several openings of the sheet', () => {
    const first = draftOf(lesson);
    // Step by step: abdcef after the move, bdcef after the deletion, then an empty line after b,
    // which receives X: bXdcef.
    expect(first.moveRow(3, 2)).toBe(true);
    expect(first.deleteRow(0)).toBe(true);
    expect(first.addRowAfter(0, false)).toBe(true);
    first.edit(first.cellAt(1, 'consigne')!, 'X');
    const { lignes_ajoutees, ...others } = first.corrections();
    // The number of the added line is random, so it is read from the key and used again in the
    // expected order below.
    const [[added, from]] = Object.entries(lignes_ajoutees!) as [[string, object]];
    // The source is the rank of b in the lesson, 1, although b stands at place 0 by now.
    expect(from).toEqual({ source: 1, copie: false });
    expect(others).toMatchObject({
      cles_deroulement: 'rang_origine',
      ordre_deroulement: [1, Number(added), 3, 2, 4, 5],
      lignes_supprimees: [0],
    });
    expect(instructions(kept(first))).toBe('bXdcef');

    // The second opening starts from bXdcef. Place 3 is c and becomes C, X is deleted, and b is
    // copied: bbdCef.
    const second = draftOf(kept(first));
    second.edit(second.cellAt(3, 'consigne')!, 'C');
    second.deleteRow(1);
    second.addRowAfter(0, true);
    // Both sets of corrections must fit the lesson itself, so the second draft has to tell
    // original ranks and not the places it was opened with.
    const all = mergeCorrections(first.corrections(), second.corrections());
    expect(instructions(applyCorrections(lesson, all))).toBe('bbdCef');
  });

  it('take back what was saved before, also by an undo after the saving', () => {
    const draft = draftOf(lesson);
    draft.deleteRow(1);
    draft.edit('der.0.consigne', 'A');
    const saved = draft.news();
    draft.markSent();
    draft.undo();
    draft.edit('der.0.consigne', 'a');
    // Both changes are back at the lesson's own state, but the saved corrections still hold the
    // deletion and the A. The news must name them again, or the merge would keep them.
    expect(instructions(applyCorrections(lesson, mergeCorrections(saved, draft.news())))).toBe('abcdef');
  });

  // The copy stands at place 1, so deleting there removes the same line that the undo takes back.
  it.each<[string, (draft: SheetDraft) => unknown]>([
    ['an undo', (draft) => draft.undo()],
    ['a deletion', (draft) => draft.deleteRow(1)],
  ])('take back an added line that was saved, by %s', (_, takeBack) => {
    const draft = draftOf(lesson);
    draft.addRowAfter(0, true);
    const saved = draft.news();
    draft.markSent();
    takeBack(draft);
    expect(instructions(applyCorrections(lesson, mergeCorrections(saved, draft.news())))).toBe('abcdef');
  });

  it('tell the start of a step once more where it went back after a saving', () => {
    const draft = draftOf(lesson);
    // The step that begins at place 2 now begins at 3, its last line.
    expect(draft.moveTitle(2, 3)).toBe(true);
    const saved = draft.news();
    draft.markSent();
    draft.undo();
    // Leaving the start out of the news would not do: the saved one would survive the merge.
    const shown = draftOf(applyCorrections(lesson, mergeCorrections(saved, draft.news())));
    expect(shown.model.titleLayout()).toEqual(draftOf(lesson).model.titleLayout());
  });

  it('tell the start of a step by its rank beside another one that is kept so', () => {
    // The first step already starts one line later. Moving the second must neither lose this start
    // nor be mistaken for it.
    const kept = { debuts_sous_etapes: { 0: 1 } };
    const draft = draftOf(applyCorrections(lesson, kept));
    expect(draft.moveTitle(2, 3)).toBe(true);
    const shown = draftOf(applyCorrections(lesson, mergeCorrections(kept, draft.news())));
    expect(shown.model.titleLayout()).toEqual(draft.model.titleLayout());
  });

  it('that could not be saved are taken up again at the next opening', () => {
    const draft = draftOf(lesson);
    draft.edit('en_tete.Theme', 'La ville');
    // The empty line is pushed to place 5 by the copy of d at place 4, and is then deleted. The
    // copy becomes D and moves before d: abcDdef.
    draft.addRowAfter(3, false);
    draft.addRowAfter(3, true);
    draft.deleteRow(5);
    draft.edit(draft.cellAt(4, 'consigne')!, 'D');
    draft.moveRow(4, 3);
    draft.moveTitle(2, 3);
    const next = draftOf(lesson);
    resumeCorrections(next, draft.corrections());
    expect(instructions(kept(next))).toBe('abcDdef');
    expect(next.model.titleLayout()).toEqual(draft.model.titleLayout());
    // What is taken up again is not something the teacher did in this opening, so there is nothing
    // to undo.
    expect(next.model.undoLabel).toBeUndefined();
    // The added line keeps its number, by which later corrections still find it.
    expect(next.corrections().lignes_ajoutees).toEqual(draft.corrections().lignes_ajoutees);
  });

  it('go to their own lines where another phone has deleted one above them meanwhile', () => {
    const draft = draftOf(lesson);
    draft.edit('der.3.consigne', 'D');
    draft.moveTitle(2, 3);
    // The line with rank 3 stands at place 2 here. The D must follow the rank; by place it would
    // land on e.
    const shorter = draftOf(applyCorrections(lesson, { cles_deroulement: 'rang_origine', lignes_supprimees: [0] }));
    resumeCorrections(shorter, draft.news());
    expect(instructions(kept(shorter))).toBe('bcDef');
    // The title of c is shown one line further down, at d, as it was before the deletion.
    expect(shorter.model.titlePlace(1)).toBe(2);
  });

  it('tell the situation once, also where its line is copied', () => {
    // The copy takes over the instruction but not the situation, which would otherwise stand on
    // the page twice.
    const draft = draftOf({ deroulement: [row('I', 'a', { situation: 'Awa compte.' })] });
    draft.addRowAfter(0, true);
    const lines = kept(draft)['deroulement'] as { consigne: string; situation: string }[];
    expect(lines.map(({ consigne, situation }) => [consigne, situation])).toEqual([['a', 'Awa compte.'], ['a', '']]); // prettier-ignore
  });

  it('of two phones that have the same sheet open keep the lines, deletions and moves of both', () => {
    const [one, other] = [draftOf(lesson), draftOf(lesson)];
    // This phone arrives at bacXdf, the other one at abcYdef. Together they must give both added
    // lines, without e and with b before a.
    one.moveRow(0, 1);
    one.addRowAfter(2, false);
    one.edit(one.cellAt(3, 'consigne')!, 'X');
    one.deleteRow(5);
    other.addRowAfter(2, false);
    other.edit(other.cellAt(3, 'consigne')!, 'Y');
    const saved = mergeCorrections(one.corrections(), other.corrections());
    // X and Y were both put after c, and either order of the two is accepted.
    expect(instructions(applyCorrections(lesson, saved))).toMatch(/^bac(XY|YX)df$/);
    other.moveRow(4, 2);
    const later = mergeCorrections(saved, other.corrections());
    // The other phone has now moved a line itself, so its order counts: a stands before b again
    // and d before c. The e deleted by the first phone stays away.
    expect(instructions(applyCorrections(lesson, later))).toMatch(/^abdc(XY|YX)f$/);
  });

  it('leave what another phone has done since, and lose no text by it', () => {
    const draft = draftOf(lesson);
    let saved = {};
    // A saving that arrives and is answered: the news is taken before the draft is marked, then
    // merged into what is kept.
    const save = () => {
      const news = draft.news();
      draft.markSent();
      draft.markKept();
      saved = mergeCorrections(saved, news);
      return instructions(applyCorrections(lesson, saved));
    };
    draft.moveRow(0, 1);
    save();
    draft.addRowAfter(5, true);
    draft.deleteRow(6); // before anybody heard of it
    draft.deleteRow(4);
    draft.markSent(); // and never arrives
    // The deletion of e was marked as sent but not as kept, so it is told again. The line that was
    // added and deleted in between leaves no trace.
    expect(save()).toBe('bacdf');
    const other = draftOf(applyCorrections(lesson, saved));
    other.moveRow(0, 1);
    saved = mergeCorrections(saved, other.news());
    // Brings back e. The other phone has since put a before b, and that order must stay although
    // this draft once moved the same lines.
    draft.undo();
    expect(save()).toBe('abcdef');
    // Brings back the copy of f, which had been deleted before it was ever saved.
    draft.undo();
    expect(save()).toBe('abcdeff');
    saved = {}; // the other phone went back to the sheet as it was generated
    draft.edit(draft.cellAt(6, 'consigne')!, 'X');
    // Nothing is left of the saved corrections, so the news must bring the added line itself and
    // not just its new text. The old move is not told again: abc, not bac.
    expect(save()).toBe('abcdefX');
  });

  it('leave a line as another phone has written it, where its deletion never arrived and is taken back', () => {
    const draft = draftOf(lesson);
    draft.deleteRow(1);
    draft.markSent();
    draft.undo();
    // The news may take the deletion back but must not carry the old text b, or it would overwrite
    // the B of the other phone.
    const written = mergeCorrections({ deroulement: { 1: { consigne: 'B' } } }, draft.news());
    expect(instructions(applyCorrections(lesson, written))).toBe('aBcdef');
  });

  it('keep a line that was added to one that is gone since', () => {
    // Place 2 is added after a line that is itself added. When that one goes, X must still find
    // its place behind a.
    const draft = draftOf(lesson);
    draft.addRowAfter(0, false);
    draft.addRowAfter(1, false);
    draft.edit(draft.cellAt(2, 'consigne')!, 'X');
    draft.deleteRow(1);
    expect(instructions(kept(draft))).toBe('aXbcdef');
  });

  it('end where the teacher goes back to the sheet as it was generated, and only then', () => {
    const draft = draftOf(lesson);
    draft.edit('en_tete.Theme', 'La ville');
    draft.deleteRow(0);
    // The last argument says that this draft starts again from the generated sheet, so its first
    // news replaces what was saved before.
    const anew = new SheetDraft(lesson, random, true);
    anew.edit('der.1.consigne', 'B');
    const sent = anew.news();
    const saved = mergeCorrections(draft.corrections(), sent);
    // The theme and the deletion are gone, and the result holds no mark of the new start that
    // could wipe out later corrections.
    expect(saved).toEqual({ deroulement: { 1: { consigne: 'B' } } });
    anew.markSent();
    anew.markKept();
    const ofOther = mergeCorrections(saved, { en_tete: { Theme: 'Le port' } });
    // Once the new start is known to be kept it must not be told a second time, or the other
    // phone's theme would be lost.
    expect(mergeCorrections(ofOther, anew.news())).toEqual({ ...saved, en_tete: { Theme: 'Le port' } });
  });

  it('forget the texts of an added line that is gone', () => {
    const draft = draftOf(lesson);
    draft.addRowAfter(0, true);
    draft.undo();
    expect(draft.corrections()).toEqual({});
  });

  it('merge maps within maps', () => {
    // Where both sides have a map its entries are united; otherwise the second value replaces the
    // first, as the 3 does below.
    expect(deepMergeMaps({ a: { c: 2 } }, { a: { b: 1 } })).toEqual({ a: { c: 2, b: 1 } });
    expect(deepMergeMaps({ a: { c: 2 } }, { a: 3 })).toEqual({ a: 3 });
  });
});

describe('lines and titles', () => {
  it('stay within their part', () => {
    const draft = draftOf(lesson);
    // Place 2 belongs to part II. The next two moves fail because they lead nowhere and beyond the
    // end.
    expect(draft.moveRow(1, 2)).toBe(false);
    expect(draft.moveRow(1, 1)).toBe(false);
    expect(draft.moveRow(1, 9)).toBe(false);
    // A refused move leaves nothing behind to undo.
    expect(draft.model.undoLabel).toBeUndefined();
    expect(draft.moveRow(1, 0)).toBe(true);
    expect(draft.model.undoLabel).toBe('Ligne déplacée');
    draft.undo();
    expect(draft.model.order).toEqual([0, 1, 2, 3, 4, 5]);
  });

  it('a title moves up to the next one, and stays there while lines of other parts come and go', () => {
    const draft = draftOf(lesson);
    // Place 4 is where the next title begins, so 3 is as far as this one can go.
    expect(draft.moveTitle(2, 4)).toBe(false);
    expect(draft.moveTitle(2, 3)).toBe(true);
    draft.deleteRow(0);
    // Without a, the lines are b, c, d, e and f. The title of c, at place 1, is shown at place 2,
    // and place 1 shows none.
    expect(draft.model.titleLayout().map(({ title }) => title)).toEqual([0, undefined, 1, 3, 4]);
    const again = draftOf(kept(draft));
    expect(again.model.titlePlace(1)).toBe(2);
    expect(draft.swapTitles(1, 3)).toBe(true);
    // The key counts by rank: c is still row 2 although it stands at place 1.
    expect(draft.text('der.2.libelle_etape')).toBe('Synthèse');
    draft.undo();
    expect(draft.text('der.2.libelle_etape')).toBe('Recherche');
  });

  it('a step begins where the sheet says, if that lies in its range', () => {
    const start = (more: object) => {
      // The first step covers places 0 and 1, so a start of 2 would lie in the next step.
      const lines = [row('I. Présentation : A', 'a', more), row('I. Présentation : A'), row('I. Présentation : B')];
      return draftOf({ deroulement: lines }).model.titlePlace(0);
    };
    expect(start({ debut_sous_etape: 1 })).toBe(1);
    expect(start({ debut_sous_etape: '1' })).toBe(1);
    // With decalage_libelle beside it, a start beyond the step ends at the step's last line;
    // without it, the start stays at 0.
    expect(start({ debut_sous_etape: 2, decalage_libelle: 5 })).toBe(1);
    expect(start({ debut_sous_etape: 2 })).toBe(0);
  });

  it('of model B move only within their step and kind, and banners are never deleted', () => {
    const step = 'II. Développement : Étape 1';
    const lines = [row(step), row(`${step} - je fais`), row(`${step} - tu fais`), row('II. Développement : Étape 2')];
    const draft = draftOf({ modele: 'B_PNAPAS', deroulement: lines });
    expect(draft.moveRow(2, 1)).toBe(true);
    expect(draft.moveRow(1, 0)).toBe(false);
    expect(draft.moveTitle(0, 1)).toBe(false);
    expect([0, 1, 2, 3].map((place) => draft.canDeleteRow(place))).toEqual([false, true, true, false]);
  });

  it('sixty lines at most are added, and the last line stays', () => {
    const draft = draftOf({ deroulement: [row('I', 'a')] });
    expect(draft.canDeleteRow(0)).toBe(false);
    // Added lines go in right after place 0, so place 5, deleted below, is one of them.
    for (let count = 0; count < 60; count += 1) expect(draft.addRowAfter(0, true)).toBe(true);
    expect(draft.addRowAfter(0, true)).toBe(false);
    // The limit counts the added lines that are still there, so a deletion makes room for another.
    draft.deleteRow(5);
    expect(draft.canAddAfter(0)).toBe(true);
  });
});
