import { useEffect, useState } from 'react';
import { useRoute } from '../navigation/useRoute';

/** True once what this component waits for takes so long that the teacher must be told why. */
export function useLongWait(): boolean {
  const { clock } = useRoute().navigator.phone;
  const [long, setLong] = useState(false);
  useEffect(() => clock.after(5000, () => setLong(true)), [clock]);
  return long;
}
