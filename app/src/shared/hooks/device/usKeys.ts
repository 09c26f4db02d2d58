/**
 * Maps the physical key and Shift to the sign of a US layout; each entry here holds the plain
 * sign, then the shifted one.
 */
const plain: Readonly<Record<string, string>> = {
  Minus: '-_',
  Equal: '=+',
  BracketLeft: '[{',
  BracketRight: ']}',
  Backslash: '\\|',
  Semicolon: ';:',
  Quote: '\'"',
  Backquote: '`~',
  Comma: ',<',
  Period: '.>',
  Slash: '/?',
  Space: '  ',
}
const aboveDigits = ')!@#$%^&*('

type Key = Pick<KeyboardEvent, 'code' | 'key' | 'shiftKey'>

/** The sign that a key stands for on a US keyboard. */
export function usKeyOf({ code, key, shiftKey }: Key): string {
  const letter = /^Key([A-Z])$/.exec(code)?.[1]
  if (letter) return shiftKey ? letter : letter.toLowerCase()
  const digit = /^Digit(\d)$/.exec(code)?.[1]
  if (digit) return shiftKey ? (aboveDigits[Number(digit)] ?? '') : digit
  // Codes outside the table, such as the numpad's, give the typed character; named keys like
  // "Enter" give ''.
  return plain[code]?.[shiftKey ? 1 : 0] ?? (key.length === 1 ? key : '')
}
