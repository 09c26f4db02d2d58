import type { Content, Margins } from 'pdfmake/interfaces'
import { layOutScriptText, plainLine, readScriptText } from '@/data/preproduction/script'
import type { LaidOutLine, ScriptLineKind } from '@/data/preproduction/script/layOutText'
import { pdfRuns } from '../pdfText'
import { lineToPdfRuns } from './richTextToPdfRuns'
import { sceneTag } from './sceneTable'
import type { ShotPaper } from './shotPaper'

/** Where readers of scripts expect what is said, and who says it. */
const places: Record<ScriptLineKind, Margins> = {
  empty: [0, 0, 0, 5],
  action: [0, 0, 0, 2],
  cue: [190, 3, 0, 0],
  parenthetical: [150, 0, 120, 0],
  speech: [110, 0, 110, 1],
}

/** What may not end a page: who speaks, and how. An empty line is no text that would follow them. */
const headlineLevels: Partial<Record<ScriptLineKind, number>> = { empty: 0, cue: 1, parenthetical: 1 }

const print = ({ kind, line }: LaidOutLine): Content => ({
  text: lineToPdfRuns(line),
  fontSize: 10,
  margin: places[kind],
  headlineLevel: headlineLevels[kind],
  ...(kind === 'cue' && { bold: true }),
})

/** A longer speech may go over to the next page. */
const mostLettersTogether = 700

/** A name with what follows it up to the first words that are said. */
function cueWithSpeech(lines: readonly LaidOutLine[]): readonly LaidOutLine[] {
  const speech = lines.findIndex(({ kind }, index) => index > 0 && kind !== 'parenthetical')
  const together = lines[speech]?.kind === 'speech' ? lines.slice(0, speech + 1) : lines.slice(0, 1)
  const letters = together.reduce((sum, { line }) => sum + plainLine(line).length, 0)
  return letters > mostLettersTogether ? lines.slice(0, 1) : together
}

/** Who speaks stays on the page of what they say. */
function printLines(lines: readonly LaidOutLine[]): Content[] {
  const printed: Content[] = []
  let rest = lines
  while (rest[0]) {
    const together = rest[0].kind === 'cue' ? cueWithSpeech(rest) : rest.slice(0, 1)
    const stack = together.map(print)
    printed.push(stack.length > 1 ? { unbreakable: true, stack } : (stack[0] ?? ''))
    rest = rest.slice(together.length)
  }
  return printed
}

/** All scenes as they are read. A heading stays with its first lines. */
export const scriptPages = ({ scenes, isLowInk }: ShotPaper): Content[] =>
  scenes.flatMap((scene): Content[] => {
    const lines = layOutScriptText(readScriptText(scene.body))
    return [
      {
        ...(lines.some(({ kind }) => kind !== 'empty') && { headlineLevel: 1 }),
        margin: [0, 8, 0, 5],
        // Its number is taller than its words, and would go to the next page alone.
        unbreakable: true,
        columns: [
          sceneTag(scene, isLowInk),
          { width: '*', text: pdfRuns(scene.heading, { bold: true }), fontSize: 10.5 },
          { width: 'auto', text: scene.pages ?? '' },
        ],
      },
      ...printLines(lines),
    ]
  })
