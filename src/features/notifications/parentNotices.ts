/*
 * Makes one notice for each class in which at least one pupil has no usable phone number in the
 * contacts. The notice carries what is needed to open that class, and its text mentions the marks
 * only where there are some.
 */
import { PhoneOff } from 'lucide';
import { classLevelOf, isKindergartenLevel } from '../../core/levels';
import { counted } from '../../core/numbers';
import { extractPhoneNumbers } from '../../core/phoneNumbers';
import type { ClassEntry } from '../schools';
import type { HomeNotice } from './announcements';

/** One for each class with pupils whose parents can't be reached. */
export const parentNotices = (entries: readonly ClassEntry[]): Omit<HomeNotice, 'read'>[] =>
  entries.flatMap(({ schoolId, schoolName, record }) => {
    // Contacts that are filled in but hold no number that can be extracted count as missing too.
    const count = record.eleves.filter(({ contacts }) => extractPhoneNumbers(contacts).length === 0).length;
    if (count === 0) return [];
    // A kindergarten has no marks.
    const missed = isKindergartenLevel(classLevelOf(record)) ? '' : ', le relevé de notes ne peut pas leur être envoyé';
    // The key holds the class and not the count: going from 3 pupils to 2 keeps the notice read or
    // put away, and only reaching 0 ends it.
    return {
      key: `parents:${record.classroom_id}`,
      title: `${counted(count, 'élève')} sans numéro de parent`,
      text: `${[record.nom || record.niveau || '', schoolName].filter(Boolean).join(' - ')} : pas de numéro WhatsApp valide dans « Contacts »${missed}. Numéro à 10 chiffres attendu (ex. 07\u00a001\u00a002\u00a003\u00a004).`,
      icon: PhoneOff,
      colour: '#e07b00',
      action: 'ouvrirClasse',
      actionLabel: 'Ouvrir la classe',
      actionData: { school_id: schoolId, nom_ecole: schoolName, classroom_id: record.classroom_id, nom: record.nom },
    };
  });
