import { useState } from 'react';
import { Notifier } from '../../core/notifier';
import type { StudyExercise } from './studyCollection';

/** The chosen exercises by their `id`, in the order in which they were chosen. */
export type StudySelection = Notifier<ReadonlyMap<string, StudyExercise>>;

/** Shared by the screen and the sheet that lies above it. */
export const useStudySelection = (): StudySelection =>
  useState(() => new Notifier<ReadonlyMap<string, StudyExercise>>(new Map()))[0];

export function openSelection(selection: StudySelection, exercises: readonly StudyExercise[]): void {
  selection.value = new Map(exercises.map((exercise) => [exercise.id, exercise]));
}

export function toggleExercise(selection: StudySelection, exercise: StudyExercise): void {
  const chosen = new Map(selection.value);
  if (!chosen.delete(exercise.id)) chosen.set(exercise.id, exercise);
  selection.value = chosen;
}
