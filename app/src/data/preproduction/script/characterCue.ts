const capital = /\p{Lu}/u
const small = /\p{Ll}/u
const nameOnly = /^[\p{Lu}ß\p{M}\d\s.'’#&/+-]+$/u
const capitalsOnly = /^[\p{Lu}\p{M}\d\s.'’()-]+$/u
const headings = [
  'INT',
  'EXT',
  'EST',
  'I/E',
  'INNEN',
  'AUSSEN',
  'FADE',
  'CUT',
  'DISSOLVE',
  'SMASH CUT',
  'MATCH CUT',
  'JUMP CUT',
  'WIPE',
  'BACK TO',
  'INTERCUT',
  'ANGLE ON',
  'CLOSE ON',
  'POV',
  'MONTAGE',
  'SERIES OF SHOTS',
  'BEGIN MONTAGE',
  'END OF',
  'ENDE',
  'ZEITSPRUNG',
  'INSERT',
  'SUPER',
  'TITLE',
  'SCHNITT',
  'BLENDE',
  'ÜBERBLENDUNG',
  'ABBLENDE',
  'AUFBLENDE',
  'RÜCKBLENDE',
  'EINBLENDUNG',
  'SZENE',
  'BILD',
]
const noNames = new Set([
  'THE END',
  'END',
  'CONTINUED',
  'CONTINUOUS',
  'LATER',
  'MOMENTS LATER',
  'SAME',
  'DAY',
  'NIGHT',
  'MORNING',
  'EVENING',
  'DAWN',
  'DUSK',
  'FLASHBACK',
  'END FLASHBACK',
  'END MONTAGE',
  'OMITTED',
  'MORE',
  'BLACK',
  'TEASER',
  'PROLOGUE',
  'EPILOGUE',
  'CREDITS',
  'OPENING CREDITS',
  'END CREDITS',
  'SILENCE',
  'TAG',
  'NACHT',
  'MORGEN',
  'ABEND',
  'SPÄTER',
  'ENTFÄLLT',
  'PROLOG',
  'EPILOG',
  'ABSPANN',
  'VORSPANN',
  'STILLE',
  'SCHWARZ',
  'FORTSETZUNG',
  'ACT ONE',
  'ACT TWO',
  'ACT THREE',
  'ACT FOUR',
  'ACT FIVE',
])

/** The name in a cue, without "(V.O.)" and the like. */
export const cueName = (line: string): string =>
  line
    .replace(/\([^)]*\)?/g, '')
    .replace(/\s+/g, ' ')
    .trim()

/** Whether words in capitals may be somebody's name, and not a heading, a cut or a time. */
export function mayBeName(name: string): boolean {
  if (name.length < 2 || name.length > 35) return false
  if (!capital.test(name) || !nameOnly.test(name) || small.test(name.replace(/ß/g, ''))) return false
  if (/^\d+( ?\p{Lu})?$/u.test(name) || !/\p{Lu}\p{M}*\p{Lu}/u.test(name)) return false
  if (name.split(' ').length > 4 || noNames.has(name)) return false
  return !headings.some((word) => name === word || name.startsWith(`${word}.`) || name.startsWith(`${word} `))
}

/** Whether a line names who speaks next. */
export function isCharacterCue(line: string, nextLine?: string | null): boolean {
  if (!mayBeName(cueName(line)) || /[:.]$/.test(line.trim())) return false
  const next = nextLine?.trim()
  return Boolean(next) && !(capitalsOnly.test(next as string) && !small.test(next as string))
}

/**
 * The names of all who speak in each scene, each once. A name stands right above its speech: "ONE YEAR LATER" has a line of
 * its own. In some scripts an empty line parts most of them.
 */
export function cuesOfScenes(scenes: readonly (readonly string[])[]): string[][] {
  const close = scenes.map(cuesIn)
  const apart = scenes.map((lines) => cuesIn(lines.filter((line) => line.trim())))
  return close.flat().length * 2 >= apart.flat().length ? close : apart
}

const cuesIn = (lines: readonly string[]): string[] => [
  ...new Set(
    lines.filter((line, index) => isCharacterCue(line, lines[index + 1])).map((line) => cueName(line)),
  ),
]
