/*
 * Works on the lines of a scene as lists of styled runs. One function labels each line by what
 * stands around it, the other cuts runs at two places and restyles what lies between. Both leave
 * the lines they are given unchanged.
 */
import { isCharacterCue } from './characterCue'
import { plainLine, type ScriptRun, type ScriptTextLine } from './scriptText'

export type ScriptLineKind = 'empty' | 'action' | 'cue' | 'parenthetical' | 'speech'

export interface LaidOutLine {
  kind: ScriptLineKind
  line: ScriptTextLine
}

/** Says of each line of a scene what it is, so that it can stand where readers of scripts expect it. */
export function layOutScriptText(lines: readonly ScriptTextLine[]): LaidOutLine[] {
  const texts = lines.map((line) => plainLine(line).trim())
  // Set by a cue and cleared by an empty line. While it holds, a line in capitals is speech and
  // not another cue.
  let isSpoken = false
  return lines.map((line, index) => {
    const text = texts[index] ?? ''
    if (!text) {
      isSpoken = false
      return { kind: 'empty', line }
    }
    if (!isSpoken && isCharacterCue(text, texts[index + 1])) {
      isSpoken = true
      return { kind: 'cue', line }
    }
    // Brackets matter only within speech; elsewhere such a line stays action.
    const isAside = text.startsWith('(') && text.endsWith(')')
    return { kind: !isSpoken ? 'action' : isAside ? 'parenthetical' : 'speech', line }
  })
}

export interface TextPlace {
  line: number
  /** Letters before it in its line. */
  at: number
}

export type RunStyle = Omit<ScriptRun, 'text'>

/** Gives the words between two places another style; `undefined` takes one away. */
export function styleScriptText(
  lines: readonly ScriptTextLine[],
  from: TextPlace,
  to: TextPlace,
  style: { [Name in keyof RunStyle]: RunStyle[Name] | undefined },
): ScriptTextLine[] {
  // The start is included and the end is not. The start must not lie after the end within a line,
  // or the slices overlap and letters are repeated.
  return lines.map((line, index) => {
    if (index < from.line || index > to.line) return line
    const start = index === from.line ? from.at : 0
    const end = index === to.line ? to.at : Number.POSITIVE_INFINITY
    const runs: ScriptTextLine = []
    let before = 0
    for (const run of line) {
      // Turns a place in the line into one in this run, kept within its bounds. For 3 to 8 over
      // "Hello " and "world", the second run begins at 6 and gets 0 to 2, so "wo" is styled.
      const cut = (place: number) => Math.min(run.text.length, Math.max(0, place - before))
      const first = cut(start)
      const last = cut(end)
      for (const [text, isChosen] of [
        [run.text.slice(0, first), false],
        [run.text.slice(first, last), true],
        [run.text.slice(last), false],
      ] as const) {
        if (text) runs.push(isChosen ? withStyle({ ...run, text }, style) : { ...run, text })
      }
      before += run.text.length
    }
    return runs
  })
}

function withStyle(run: ScriptRun, style: object): ScriptRun {
  const styled = { ...run, ...style }
  // Drops undefined values, so a style taken away leaves no key behind.
  return Object.fromEntries(
    Object.entries(styled).filter(([, value]) => value !== undefined),
  ) as unknown as ScriptRun
}
