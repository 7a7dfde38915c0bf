/** The same solid line on the four sides of a box in a document. */
export const uniformBorder = (width: number, colour = '#000000') => ({ width, colour });

/** The page lying on its long side; its margins stay where they are. */
export const landscapeFormat = <Format extends { readonly w: number; readonly h: number }>(format: Format): Format =>
  format.w >= format.h ? format : { ...format, w: format.h, h: format.w };
