/*
 * Renders a BorderedCard around one short line of text.
 */
import { BorderedCard } from '../../src/ui/cards/BorderedCard';

export default () => <BorderedCard>Une carte bordée de l'accueil</BorderedCard>;
