/** Each channel from 0 to 1. */
export interface Rgba {
  readonly red: number;
  readonly green: number;
  readonly blue: number;
  readonly alpha: number;
}

/** From 3, 6 or 8 hexadecimal digits, with or without a leading `#`; the last two of eight are the alpha. */
export function parseHexColor(text: string): Rgba {
  const digits = text.replace(/^#/, '');
  const long = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  const channel = (index: number) => parseInt(long.slice(index * 2, index * 2 + 2) || 'ff', 16) / 255;
  return { red: channel(0), green: channel(1), blue: channel(2), alpha: channel(3) };
}

/** `#0000ff`; how see-through the colour is gets lost. */
export const hexColour = ({ red, green, blue }: Rgba): string =>
  `#${[red, green, blue]
    .map((channel) =>
      Math.round(channel * 255)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;
