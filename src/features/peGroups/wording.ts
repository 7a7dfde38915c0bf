/** `1 groupe`, `2 groupes` */
export const counted = (count: number, word: string): string => `${count} ${word}${count < 2 ? '' : 's'}`;
