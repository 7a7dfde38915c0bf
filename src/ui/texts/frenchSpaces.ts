/** French sets blanks before `: ; ! ? %`, inside « » and in `08 h 30`: no line may begin or end there. */
export const frenchSpaces = (text: string): string =>
  text.replace(/ (?=[:;!?%»])|(?<=«) |(?<=\d) (?=h \d)|(?<=\d h) (?=\d)/g, '\u00A0');
