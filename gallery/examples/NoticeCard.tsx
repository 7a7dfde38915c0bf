/*
 * Shows one notice card for each of five tones. Two of them, "succes" and "erreur", also have a
 * title, so both layouts can be seen.
 */
import { NoticeCard } from '../../src/ui/cards/NoticeCard';

export default () => (
  <>
    <NoticeCard tone="neutre" message="Vos données restent sur ce téléphone." />
    <NoticeCard tone="succes" title="Demande acceptée" message="Votre classe est rattachée à l'école." />
    <NoticeCard tone="alerte" message="Trois notes manquent en mathématiques." />
    <NoticeCard tone="erreur" title="Envoi refusé" message="La semaine demandée est déjà validée." />
    <NoticeCard tone="attente" message="En attente de la décision du directeur." />
  </>
);
