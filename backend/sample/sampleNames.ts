/** Ivorian names as class lists hold them: apostrophes of both kinds, hyphens, accents, short and very long ones. */
export const surnames =
  `KOUASSI KONAN KOFFI YAO N'GUESSAN KOUAMÉ KOUADIO KOUAKOU N’DRI BROU AMANI TANOH AKA EHOUMAN ASSI
  KACOU ADJOUMANI TRAORÉ KONÉ OUATTARA COULIBALY BAMBA DIABATÉ TOURÉ CISSÉ SORO SILUÉ YÉO TUO FOFANA SANOGO DOSSO KEÏTA
  DIOMANDÉ BAKAYOKO OUÉDRAOGO SAWADOGO DIALLO ZADI SÉRI GNAGNE TAPÉ DJÉDJÉ GUÉI DOH GOH ZAMBLÉ IRIÉ LAGO`.split(/\s+/);
export const twoPartSurnames = ['GOORÉ BI', 'DJÈ BI', 'TRA BI', 'ZORO BI', "KOUAKOU N'GUESSAN", 'ADOU-BROU'];

export const girls = `Aya Akissi Amenan Affoué Adjoua Ahou Amoin Amino Awa Aminata Fatoumata Mariam Kadidiatou Salimata
  Rokia Naminata Grâce Esther Ruth Prisca Christelle Marie-Laure Marie-Ange Anne-Esther Divine Océane Édith Noëlle
  Bénédicte Reine`.split(/\s+/);
export const boys =
  `Kouadio Yao Koffi Kouamé Konan Kouassi Ibrahim Moussa Abdoulaye Seydou Lacina Issouf Drissa Souleymane
  Emmanuel Ange Serge Cédric Arsène Jean-Marc Yves-Roland Franck Désiré Noël Josué Élysée Wilfried Aboubacar Hervé
  Théophile`.split(/\s+/);

export const towns = [
  'Abobo',
  'Adjamé',
  'Cocody',
  'Bouaké',
  'Korhogo',
  'Daloa',
  'Man',
  'San-Pédro',
  "M'Bahiakro",
  'Séguéla',
];
