/*
 * Puts header buttons, export buttons, pupil avatars and a tab bar side by side. Just the tab bar
 * is live, its selection being held in local state; the other handlers are empty. The avatars
 * cover initials, blank initials made of two spaces, and initials together with a photo.
 */
import { ChartColumn, Package, PencilLine, Search, Settings } from 'lucide';
import { useState } from 'react';
import { AppIcon } from '../../src/ui/icons/AppIcon';
import { PupilAvatar } from '../../src/ui/icons/PupilAvatar';
import { HeaderRoundButton } from '../../src/ui/pages/HeaderRoundButton';
import { ModuleTabBar } from '../../src/ui/pages/ModuleTabBar';
import { PdfWordButtons } from '../../src/ui/pages/PdfWordButtons';

/**
 * The order matters, because the selected tab is stored as a position in this array and not as a
 * label.
 */
const canteen = [
  { label: 'Saisie', icon: PencilLine },
  { label: 'Stocks', icon: Package },
  { label: 'Résultats', icon: ChartColumn },
  { label: 'Réglages', icon: Settings },
];

export default function Examples() {
  // Positions count from zero, so 1 selects "Stocks" at first.
  const [tab, setTab] = useState(1);
  return (
    <>
      <HeaderRoundButton label="Rechercher" onTap={() => {}}>
        <AppIcon icon={Search} size={20} />
      </HeaderRoundButton>
      <PdfWordButtons pdfLabel="Générer le PDF" onPdf={() => {}} onWord={() => {}} />
      <PdfWordButtons busy pdfLabel="Générer le PDF" onPdf={() => {}} onWord={() => {}} />
      <div style={{ display: 'flex', gap: 12 }}>
        <PupilAvatar size={56} initials="AK" />
        <PupilAvatar size={40} initials="  " />
        <PupilAvatar size={40} initials="AK" photo="/illustrations/illus_journal.png" />
      </div>
      <ModuleTabBar items={canteen} selectedIndex={tab} onSelect={setTab} />
    </>
  );
}
