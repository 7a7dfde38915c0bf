/*
 * Holds the units that can be converted, grouped by category, and the arithmetic between them.
 * Each factor is relative to the base unit of its category, the one whose factor is 1, so two
 * factors are enough to convert any pair. The order of the units counts too, since the converter
 * opens a category on its first two.
 */
import { Box, Clock, GlassWater, Ruler, Scale, Square, Wheat } from 'lucide';
import type { Icon } from '../../ui/icons/AppIcon';

export interface MeasureUnit {
  /**
   * Must be unique within its category, where the screen uses it to find the unit again. It may
   * recur in another one, as `l` does.
   */
  readonly symbol: string;
  readonly name: string;
  /** How many of the category's base units it holds. */
  readonly factor: number;
}
export interface UnitCategory {
  /**
   * Also serves as the key by which the screen finds the chosen category, so no two may share a
   * name.
   */
  readonly name: string;
  readonly icon: Icon;
  readonly units: readonly MeasureUnit[];
  readonly note?: string;
}

const unit = (symbol: string, name: string, factor: number): MeasureUnit => ({ symbol, name, factor });

/**
 * Shared by two categories. They fit beside the cubic units because the litre and the dm³ both
 * have the factor 1.
 */
const capacities = [
  unit('hl', 'hectolitre', 100),
  unit('dal', 'décalitre', 10),
  unit('l', 'litre', 1),
  unit('dl', 'décilitre', 0.1),
  unit('cl', 'centilitre', 0.01),
  unit('ml', 'millilitre', 0.001),
];

export const unitCategories: readonly UnitCategory[] = [
  {
    name: 'Longueur',
    icon: Ruler,
    units: [
      unit('km', 'kilomètre', 1000),
      unit('hm', 'hectomètre', 100),
      unit('dam', 'décamètre', 10),
      unit('m', 'mètre', 1),
      unit('dm', 'décimètre', 0.1),
      unit('cm', 'centimètre', 0.01),
      unit('mm', 'millimètre', 0.001),
    ],
  },
  {
    name: 'Masse',
    icon: Scale,
    units: [
      unit('t', 'tonne', 1_000_000),
      unit('q', 'quintal', 100_000),
      unit('kg', 'kilogramme', 1000),
      unit('hg', 'hectogramme', 100),
      unit('dag', 'décagramme', 10),
      unit('g', 'gramme', 1),
      unit('dg', 'décigramme', 0.1),
      unit('cg', 'centigramme', 0.01),
      unit('mg', 'milligramme', 0.001),
    ],
  },
  { name: 'Capacité', icon: GlassWater, units: capacities },
  {
    name: 'Aire',
    icon: Square,
    units: [
      unit('km²', 'kilomètre carré', 1_000_000),
      unit('hm²', 'hectomètre carré', 10_000),
      unit('dam²', 'décamètre carré', 100),
      unit('m²', 'mètre carré', 1),
      unit('dm²', 'décimètre carré', 0.01),
      unit('cm²', 'centimètre carré', 0.0001),
      unit('mm²', 'millimètre carré', 0.000001),
    ],
  },
  {
    name: 'Mesures agraires',
    icon: Wheat,
    units: [unit('ha', 'hectare', 10_000), unit('a', 'are', 100), unit('ca', 'centiare', 1)],
    note: '1 ha = 1 hm² · 1 a = 1 dam² · 1 ca = 1 m²',
  },
  {
    name: 'Volume et capacité',
    icon: Box,
    units: [
      unit('m³', 'mètre cube', 1000),
      unit('dm³', 'décimètre cube', 1),
      unit('cm³', 'centimètre cube', 0.001),
      ...capacities,
    ],
    note: '1 dm³ = 1 l · 1 cm³ = 1 ml · 1 m³ = 1 000 l',
  },
  {
    name: 'Durée',
    icon: Clock,
    units: [
      unit('sem', 'semaine', 604_800),
      unit('j', 'jour', 86_400),
      unit('h', 'heure', 3600),
      unit('min', 'minute', 60),
      unit('s', 'seconde', 1),
    ],
  },
];

/**
 * Both units must come from the same category, which is not checked here. From 2.5 hm to cm: 2.5 ×
 * 100 / 0.01 = 25 000. The quotient is not rounded; that is left to the display.
 */
export const convert = (value: number, from: MeasureUnit, to: MeasureUnit): number => (value * from.factor) / to.factor;
