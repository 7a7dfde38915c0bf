import { useLoaded } from '../../ui/states/useLoaded';

/** The medals in the teacher's profile. Their code comes after it: a new phone begins there, without any. */
export function ProfileMedals() {
  const { value: Card } = useLoaded(async () => (await import('./TrainingMedalsCard')).TrainingMedalsCard);
  return Card && <Card />;
}
