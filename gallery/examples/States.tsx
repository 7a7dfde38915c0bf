/*
 * Gathers the empty, loading, error, offline and progress displays. The panel appears with no
 * props, with a message and a retry handler, and with a message alone; the progress bar appears
 * with and without a value.
 */
import { Users } from 'lucide';
import { EmptyState } from '../../src/ui/states/EmptyState';
import { LoadingOrErrorPanel } from '../../src/ui/states/LoadingOrErrorPanel';
import { OfflineNotice } from '../../src/ui/states/OfflineNotice';
import { ProgressBar } from '../../src/ui/states/ProgressBar';
import { ResumedTexts } from '../../src/ui/states/ResumedTexts';
import { ProgressRing } from '../../src/ui/ProgressRing';

/**
 * The date string has no time zone, so JavaScript reads it as local time and it stands for 09:07
 * wherever the page is opened.
 */
export default () => (
  <>
    <EmptyState icon={Users} message="Aucun élève dans cette classe." />
    <LoadingOrErrorPanel />
    <LoadingOrErrorPanel
      message="Pas de connexion, et ces informations n'ont pas encore été enregistrées sur ce téléphone."
      onRetry={() => {}}
    />
    <LoadingOrErrorPanel message="Le serveur ne répond pas." />
    <OfflineNotice receivedAt={new Date('2026-10-05T09:07')} />
    <ResumedTexts />
    <ProgressBar value={0.6} label="Préparation" />
    <ProgressBar height={2} />
    <ProgressRing size={14} stroke={2} label="Enregistrement" />
  </>
);
