/*
 * Builds the scenes of a script from paragraphs whose kinds are already known. Each heading closes
 * the scene before it and opens the next, while other paragraphs gather in a shared body until
 * then. Text before the first heading, or under an omitted or empty one, is dropped.
 */
import { cueName } from './characterCue'
import { linesPerPage, type ParsedScene, type ParsedScript, toEighths } from './parsedScript'
import { readSceneHeading, splitHeading } from './sceneHeading'
import { plainLine, type ScriptTextLine, writeScriptText } from './scriptText'

export type ParagraphKind = 'heading' | 'action' | 'character' | 'parenthetical' | 'dialog' | 'transition'

/** A paragraph of a file that says itself what each of its parts is. */
export interface ScriptParagraph {
  kind: ParagraphKind
  line: ScriptTextLine
  scene_number?: string
  /**
   * Where the file gives a length, it takes the place of the estimate from printed lines.
   */
  eighths?: number
}

const speech: ReadonlySet<ParagraphKind> = new Set(['parenthetical', 'dialog'])
const width: Partial<Record<ParagraphKind, number>> = { dialog: 35, parenthetical: 25 }

/** The scenes that these paragraphs make up. */
export function collectScenes(paragraphs: readonly ScriptParagraph[]): ParsedScript {
  const scenes: ParsedScene[] = []
  const omitted: string[] = []
  let body: ScriptParagraph[] = []
  let open: { heading: ScriptParagraph; text: string } | null = null
  const close = () => {
    if (!open) return
    // An empty line parts paragraphs, but speech stays right under its cue, where layout expects
    // it.
    const lines = body.flatMap((paragraph, index) =>
      index && !speech.has(paragraph.kind) ? [[], paragraph.line] : [paragraph.line],
    )
    // Estimates printed lines: 80 letters of dialog fill 3 lines of 35, and 80 of action fill 2 of
    // 60 plus an empty one.
    const printed = body.reduce(
      (sum, { kind, line }) =>
        sum + Math.ceil((plainLine(line).length || 1) / (width[kind] ?? 60)) + (speech.has(kind) ? 0 : 1),
      2,
    )
    const names = body.filter(({ kind }) => kind === 'character').map(({ line }) => cueName(plainLine(line)))
    scenes.push({
      scene_number: open.heading.scene_number ?? '',
      ...splitHeading(open.text),
      body_text: writeScriptText(lines),
      page_eighths: open.heading.eighths ?? toEighths(printed / linesPerPage),
      characters: [...new Set(names.filter(Boolean))],
    })
  }
  for (const paragraph of paragraphs) {
    const text = plainLine(paragraph.line).replace(/\s+/g, ' ').trim()
    if (paragraph.kind !== 'heading') {
      if (text) body.push(paragraph)
      continue
    }
    close()
    body = []
    // The 1 is there for this check only; the list of omitted scenes gets the paragraph's own
    // number.
    const isOmitted = readSceneHeading(`1 ${text}`)?.isOmitted
    if (isOmitted && paragraph.scene_number) omitted.push(paragraph.scene_number)
    open = isOmitted || !text ? null : { heading: paragraph, text }
  }
  // No heading follows the last scene, so it has to be closed here.
  close()
  return { scenes, omitted }
}
