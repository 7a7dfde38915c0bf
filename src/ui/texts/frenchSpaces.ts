/** French sets blanks before `: ; ! ?` and inside « »: no line may begin or end there. */
export const frenchSpaces = (text: string): string => text.replace(/ (?=[:;!?»])|(?<=«) /g, '\u00A0');
