/** What every computer with an office program has, or one that is cut to the same widths. */
const common: readonly (readonly [RegExp, string])[] = [
  [/^(arial|helvetica|liberation ?sans|arimo)/i, 'Arial'],
  [/^(times|liberation ?serif|tinos)/i, 'Times New Roman'],
  [/^(courier|liberation ?mono|cousine)/i, 'Courier New'],
  [/^(calibri|carlito)/i, 'Calibri'],
  [/^(cambria|caladea)/i, 'Cambria'],
  [/^georgia/i, 'Georgia'],
  [/^verdana/i, 'Verdana'],
  [/^tahoma/i, 'Tahoma'],
  [/^trebuchet/i, 'Trebuchet MS'],
  [/^garamond/i, 'Garamond'],
  [/^consolas/i, 'Consolas'],
]
const fixed = 1
const serif = 2

/** A font for the same text in an office program: fonts within a PDF can't go along. */
export const officeFont = (name: string, flags: number): string =>
  common.find(([pattern]) => pattern.test(name))?.[1] ??
  (flags & fixed || /mono/i.test(name)
    ? 'Courier New'
    : (flags & serif || /serif|roman|book/i.test(name)) && !/sans/i.test(name)
      ? 'Times New Roman'
      : 'Arial')
