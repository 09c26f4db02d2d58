/**
 * Tells from indentation and lettering what each line of a screenplay is, and joins the lines that
 * the paper's width had broken. reflowScriptLines measures each line against the smallest indent
 * of the text, classifies it and compares it with the type before. Lines must arrive with their
 * leading blanks, or cues and speeches turn into action.
 */
export type ScriptLineType = 'empty' | 'parenthetical' | 'transition' | 'character' | 'dialog' | 'action'

export interface ClassifiedLine {
  type: ScriptLineType
  text: string
  indent: number
}

const tabWidth = 4
const capitalsOnly = /^[\p{Lu}\p{M}\d\s.:]+$/u
/**
 * Has no colon, so "CUT TO:" left of column 40 doesn't pass for a name.
 */
const cueOnly = /^[\p{Lu}\p{M}\d\s.'’()-]+$/u
const sentenceEnd = /[.?!:"”“…]['"’”»)\]]*$/u

/** Columns before the first letter; a tab reaches to the next stop. */
export function lineIndent(line: string): number {
  let columns = 0
  for (const char of line) {
    // After two columns a tab adds 2 and after four it adds 4.
    if (char === '\t') columns += tabWidth - (columns % tabWidth)
    else if (/\s/.test(char)) columns += 1
    else break
  }
  return columns
}

/** A screenplay says by its indentation what a line is. */
export function classifyScriptLine(line: string, baseIndent: number): ClassifiedLine {
  const text = line.trim()
  if (!text) return { type: 'empty', text: '', indent: 0 }
  const indent = lineIndent(line)
  return { type: typeOf(text, indent - baseIndent), text, indent }
}

/**
 * The order counts: brackets win at any indent, and capitals at column 40 or beyond are a
 * transition before they can be a cue.
 */
function typeOf(text: string, indent: number): ScriptLineType {
  if (text.startsWith('(') && text.endsWith(')')) return 'parenthetical'
  if (indent >= 40 && capitalsOnly.test(text)) return 'transition'
  if (indent >= 20 && text.length < 50 && cueOnly.test(text)) return 'character'
  if (indent >= 10 && indent < 20) return 'dialog'
  return 'action'
}

/** The indentation that all lines share. */
export const commonIndent = (lines: readonly string[]): number =>
  Math.min(...lines.filter((line) => line.trim()).map(lineIndent), Number.POSITIVE_INFINITY)

/**
 * Two of these in a row stay two lines, though their type is the same.
 */
const ownLine: ReadonlySet<ScriptLineType> = new Set(['character', 'parenthetical', 'transition'])
const endsItsLine: ReadonlySet<ScriptLineType> = new Set(['empty', ...ownLine])

/** Joins what the width of the paper had broken: one line for each paragraph, cue and speech. */
export function reflowScriptLines(lines: readonly string[], baseIndent = commonIndent(lines)): string {
  let text = ''
  let previous: ScriptLineType | null = null
  let lastLine = ''
  for (const line of lines) {
    const { type, text: words } = classifyScriptLine(line, baseIndent)
    if (type === 'empty') {
      text += '\n'
      previous = type
      continue
    }
    if (!text) text = words
    else if (
      ownLine.has(type) ||
      (previous && endsItsLine.has(previous)) ||
      type !== previous ||
      sentenceEnd.test(lastLine.replace(/<[^>]*>/g, '').trimEnd())
    )
      text += `\n${words}`
    else text += ` ${words}`
    previous = type
    lastLine = words
  }
  return text
    .trim()
    .replace(/ {2,}/g, ' ')
    .replace(/\n{3,}/g, '\n\n')
}
