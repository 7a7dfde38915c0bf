import { Bell, ChartColumn, Menu, Package, PencilLine, Plus, Search, Settings } from 'lucide';
import { useState } from 'react';
import { IconButton } from '../../src/ui/IconButton';
import { AppIcon } from '../../src/ui/icons/AppIcon';
import { PupilAvatar } from '../../src/ui/icons/PupilAvatar';
import { HeaderRoundButton } from '../../src/ui/pages/HeaderRoundButton';
import { HomeHeaderBar } from '../../src/ui/pages/HomeHeaderBar';
import { IconTextButton } from '../../src/ui/pages/IconTextButton';
import { ModuleTabBar } from '../../src/ui/pages/ModuleTabBar';
import { PdfWordButtons } from '../../src/ui/pages/PdfWordButtons';

const canteen = [
  { label: 'Saisie', icon: PencilLine },
  { label: 'Stocks', icon: Package },
  { label: 'Résultats', icon: ChartColumn },
  { label: 'Réglages', icon: Settings },
];
const actions = (
  <>
    <IconButton icon={Bell} size={20} label="Notifications" onTap={() => {}} />
    <IconButton icon={Menu} size={21} label="Menu" onTap={() => {}} />
  </>
);

export default function Examples() {
  const [tab, setTab] = useState(1);
  return (
    <>
      <HomeHeaderBar greeting={<strong>Bonjour, Awa !</strong>} onSearch={() => {}} actions={actions} />
      <HeaderRoundButton label="Rechercher" onTap={() => {}}>
        <AppIcon icon={Search} size={20} />
      </HeaderRoundButton>
      <PdfWordButtons pdfLabel="Générer le PDF" onPdf={() => {}} onWord={() => {}} />
      <PdfWordButtons busy pdfLabel="Générer le PDF" onPdf={() => {}} onWord={() => {}} />
      <div>
        <IconTextButton icon={Plus} label="Ajouter une ligne" onTap={() => {}} />
        <IconTextButton icon={Plus} label="Ajouter" />
      </div>
      <div style={{ display: 'flex', gap: 12 }}>
        <PupilAvatar size={56} initials="AK" />
        <PupilAvatar size={40} initials="  " />
        <PupilAvatar size={40} initials="AK" photo="/illustrations/illus_journal.png" />
      </div>
      <ModuleTabBar items={canteen} selectedIndex={tab} onSelect={setTab} />
    </>
  );
}
