import { ChevronRight } from 'lucide';
import { AppIcon } from './AppIcon';

export const ChevronIcon = ({ size = 22, colour = 'var(--text-muted)' }: { size?: number; colour?: string }) => (
  <AppIcon icon={ChevronRight} size={size} colour={colour} />
);
