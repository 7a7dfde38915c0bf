/*
 * Feeds ContentBlocks two literal blocks, a rule and a table.
 */
import { ContentBlocks } from '../../src/ui/articles/ContentBlocks';

/**
 * Each inner array of lignes is one row with a cell per header, here two and two.
 */
const blocks = [
  { type: 'regle', titre: "L'accord du verbe", texte: "Le verbe **s'accorde** avec son sujet." },
  { type: 'tableau', entetes: ['Sujet', 'Verbe'], lignes: [['les élèves', 'écoutent']] },
];

export default () => <ContentBlocks blocks={blocks} />;
