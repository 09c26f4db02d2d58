/*
 * Turns plain text into paragraphs by looking at each line together with its neighbours, and hands
 * them to collectScenes. After the title page is skipped, a chain of tests gives each line the
 * first kind that fits, so the order of the tests is part of the rules. A character's name opens a
 * speech, and that state carries over to the lines below it. The words of each paragraph pass
 * through readEmphasis, which calls itself for signs within signs.
 */
import { isCharacterCue } from './characterCue'
import { collectScenes, type ScriptParagraph } from './collectScenes'
import type { ParsedScript } from './parsedScript'
import { readSceneHeading } from './sceneHeading'
import type { ScriptRun, ScriptTextLine } from './scriptText'

const titleLine = /^[A-Za-z][\w ]*:/

/** Fountain is plain text whose paragraphs say by their look, or by a sign in front, what they are. */
export function parseFountain(source: string): ParsedScript {
  // Comments and notes can span several lines, so they are cut out before the text is split.
  const text = source
    .replace(/^\uFEFF/, '')
    .replace(/\r\n?/g, '\n')
    .replace(/\/\*[\s\S]*?\*\//g, '')
    .replace(/\[\[[\s\S]*?\]\]/g, '')
  const lines = text.split('\n').map((line) => line.trimEnd())
  const paragraphs: ScriptParagraph[] = []
  const add = (kind: ScriptParagraph['kind'], words: string, more?: Partial<ScriptParagraph>) =>
    paragraphs.push({ kind, line: readEmphasis(words), ...more })
  let isSpeech = false
  // The first line of a file has no previous one and so counts as standing below an empty line,
  // which headings, transitions and names without a sign need.
  for (let index = titlePageEnd(lines); index < lines.length; index++) {
    const line = lines[index]?.trim() ?? ''
    const previous = lines[index - 1]?.trim()
    const next = lines[index + 1]?.trim()
    if (!line) isSpeech = false
    else if (/^={3,}$/.test(line) || /^#/.test(line) || /^=(?!=)/.test(line)) isSpeech = false
    else if (isSpeech) add(/^\(.*\)$/.test(line) ? 'parenthetical' : 'dialog', line)
    else if (/^\.[^.]/.test(line)) addHeading(line.slice(1))
    else if (line.startsWith('!')) add('action', line.slice(1))
    else if (line.startsWith('@') && next) {
      add('character', line.slice(1).replace(/\s*\^$/, ''))
      isSpeech = true
    } else if (/^>.*<$/.test(line)) add('action', line.slice(1, -1).trim())
    else if (line.startsWith('>')) add('transition', line.slice(1).trim())
    else if (line.startsWith('~')) add('action', line.slice(1))
    else if (!previous && isHeading(line)) addHeading(line)
    else if (!previous && /^[^\p{Ll}]+ TO:$/u.test(line)) add('transition', line)
    else if (!previous && next && isCharacterCue(line.replace(/\s*\^$/, ''), 'x')) {
      add('character', line.replace(/\s*\^$/, ''))
      isSpeech = true
    } else add('action', line)
  }
  return collectScenes(paragraphs)

  function addHeading(words: string) {
    // "INT. YARD - DAY #12A#" gives the number "12A" and the heading "INT. YARD - DAY". Only
    // without such a number is readSceneHeading asked for one.
    const scene_number = /#([^#]+)#\s*$/.exec(words)?.[1]?.trim()
    const heading = words.replace(/\s*#[^#]+#\s*$/, '').trim()
    const printed = scene_number ? null : readSceneHeading(heading)
    add('heading', printed?.heading ?? heading, { scene_number: scene_number ?? printed?.scene_number })
  }
}

const isHeading = (line: string) => readSceneHeading(line.replace(/\s*#[^#]+#\s*$/, '')) !== null

/** A title page begins with "Title:" or the like and ends with the first empty line. */
function titlePageEnd(lines: readonly string[]): number {
  const first = lines.findIndex((line) => line.trim())
  // An opening line that reads as a scene heading begins the script, even if it has a colon.
  if (first < 0 || !titleLine.test(lines[first] ?? '') || isHeading(lines[first] ?? '')) return 0
  const end = lines.findIndex((line, index) => index > first && !line.trim())
  return end < 0 ? lines.length : end
}

/**
 * Longer signs come first, because a text that starts with "***" also starts with "**" and "*".
 */
const marks: [sign: string, style: Omit<ScriptRun, 'text'>][] = [
  ['***', { bold: true, italic: true }],
  ['**', { bold: true }],
  ['*', { italic: true }],
  ['_', { underline: true }],
]

/** Stars and underscores around words make them bold, italic or underlined; a backslash keeps the sign. */
export function readEmphasis(text: string, style: Omit<ScriptRun, 'text'> = {}): ScriptTextLine {
  const runs: ScriptTextLine = []
  const write = (words: string) => {
    const last = runs.at(-1)
    if (!words) return
    // Runs at this level carry at least the keys of style, so an equal count means an equal style
    // and the words can join the last run.
    if (last && Object.keys(last).length === 1 + Object.keys(style).length) last.text += words
    else runs.push({ text: words, ...style })
  }
  for (let index = 0; index < text.length; ) {
    if (text[index] === '\\' && /[*_\\]/.test(text[index + 1] ?? '')) {
      write(text.charAt(index + 1))
      index += 2
      continue
    }
    const found = marks.find(
      ([sign]) => text.startsWith(sign, index) && /\S/.test(text[index + sign.length] ?? ''),
    )
    const end = found ? closing(text, found[0], index + found[0].length) : -1
    // A sign without a partner is written as it stands, one character at a time, so the next turn
    // may still find a shorter sign.
    if (!found || end < 0) {
      write(text.charAt(index))
      index += 1
      continue
    }
    // "a *b _c_*" gives "a " plain, "b " italic, and "c" italic and underlined.
    runs.push(...readEmphasis(text.slice(index + found[0].length, end), { ...style, ...found[1] }))
    index = end + found[0].length
  }
  return runs
}

function closing(text: string, sign: string, from: number): number {
  for (let index = text.indexOf(sign, from); index >= 0; index = text.indexOf(sign, index + 1)) {
    // Something must stand between the signs, with neither a space nor a backslash right before
    // the closing one.
    if (index > from && /\S/.test(text[index - 1] ?? '') && text[index - 1] !== '\\') return index
  }
  return -1
}
