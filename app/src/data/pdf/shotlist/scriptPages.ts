import type { Content, Margins } from 'pdfmake/interfaces'
import { layOutScriptText, readScriptText } from '@/data/preproduction/script'
import type { ScriptLineKind } from '@/data/preproduction/script/layOutText'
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

/** All scenes as they are read. A heading stays with its first lines. */
export const scriptPages = ({ scenes, isLowInk }: ShotPaper): Content[] =>
  scenes.flatMap((scene): Content[] => [
    {
      headlineLevel: 1,
      margin: [0, 8, 0, 5],
      columns: [
        sceneTag(scene, isLowInk),
        { width: '*', text: pdfRuns(scene.heading, { bold: true }), fontSize: 10.5 },
        { width: 'auto', text: scene.pages ?? '' },
      ],
    },
    ...layOutScriptText(readScriptText(scene.body)).map(
      ({ kind, line }): Content => ({
        text: lineToPdfRuns(line),
        fontSize: 10,
        margin: places[kind],
        ...(kind === 'cue' && { bold: true }),
      }),
    ),
  ])
