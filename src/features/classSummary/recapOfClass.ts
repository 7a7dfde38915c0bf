/*
 * Fills the gaps of one class with the songs, poems and signatories of another, through the load
 * and save of the recap entries. `noted` names what is there, and signatories alone do not count
 * for it. `passOn` gives back how to undo it.
 */
import type { ClassWork } from '../../classWork';
import { loadRecapEntries, recapEntriesKey, saveRecapEntries } from './recapEntries';

const isEmpty = (texts: readonly string[]) => texts.every((text) => text === '');

/** The songs and poems of a class, and who signs its table. */
export const recapOfClass: ClassWork = {
  async noted({ platform: { preferences } }, { record }) {
    const { songs, poems } = loadRecapEntries(preferences, record.classroom_id);
    return isEmpty([...songs, ...poems]) ? undefined : 'chants et poésies';
  },
  async passOn({ platform: { preferences } }, from, to) {
    const [fromClass, toClass] = [from.record.classroom_id, to.record.classroom_id];
    if (fromClass === toClass || preferences.getText(recapEntriesKey(fromClass)) === undefined) return undefined;
    const [given, own] = [loadRecapEntries(preferences, fromClass), loadRecapEntries(preferences, toClass)];
    // A list is taken whole or not at all: one song typed for `toClass` keeps out the six given.
    await saveRecapEntries(preferences, toClass, {
      songs: isEmpty(own.songs) ? given.songs : own.songs,
      poems: isEmpty(own.poems) ? given.poems : own.poems,
      teacher: own.teacher ?? given.teacher,
      director: own.director ?? given.director,
    });
    // Read back after saving: the undo puts `own` back just where this text still stands.
    const passed = preferences.getText(recapEntriesKey(toClass));
    return async () => {
      if (preferences.getText(recapEntriesKey(toClass)) === passed) await saveRecapEntries(preferences, toClass, own);
    };
  },
};
