import type { Scene } from '@/data/records/scenes'
import { atOnce } from '@/shared/utils/inSlices'
import { mergeReimportedScenes, type ReconciledScene } from './mergeReimportedScenes'
import type { ParsedScene } from './parsedScript'
import { plainLine, plainScriptLines, readScriptText, writeScriptText } from './scriptText'

export interface RevisedScene {
  /** The scene as the new script has it, under the id of the one that it continues. */
  scene: ReconciledScene<ParsedScene>
  before?: Scene
}

export interface ScriptRevision {
  scenes: RevisedScene[]
  removed: Scene[]
  /** The whole new script without its styles. */
  text: string
}

/** Compares a script with the scenes of its episode. */
export function* compareInSteps(
  incoming: readonly ParsedScene[],
  existing: readonly Scene[],
): Generator<undefined, ScriptRevision> {
  const byId = new Map(existing.map((scene) => [scene.id, scene]))
  const scenes = (yield* mergeReimportedScenes(incoming, existing)).map((scene) => ({
    scene,
    before: byId.get(scene.id),
  }))
  for (const { before } of scenes) {
    if (before) byId.delete(before.id)
  }
  const texts: string[] = []
  for (const { heading, body_text } of incoming) {
    yield
    texts.push([heading, '', ...plainScriptLines(body_text)].join('\n'))
  }
  return { scenes, removed: [...byId.values()], text: texts.join('\n\n') }
}

export const planRevision = (incoming: readonly ParsedScene[], existing: readonly Scene[]): ScriptRevision =>
  atOnce(compareInSteps(incoming, existing))

const isStyled = /<(?:b|strong|i|em|u|mark)\b/i

/** A new text takes over the highlights and styles of the lines whose words stayed. */
export function keepMarkedLines(text: string, before: string | undefined): string {
  if (!before || !isStyled.test(before)) return text
  const marked = new Map<string, ReturnType<typeof readScriptText>>()
  for (const line of readScriptText(before)) {
    if (line.some(({ text: _, ...style }) => Object.keys(style).length)) {
      const words = plainLine(line)
      marked.set(words, [...(marked.get(words) ?? []), line])
    }
  }
  if (!marked.size) return text
  return writeScriptText(readScriptText(text).map((line) => marked.get(plainLine(line))?.shift() ?? line))
}

const scriptFields = ['scene_number', 'heading', 'setting', 'time_of_day', 'page_eighths'] as const

/** What the new script changes in a scene; all that people added to it stays. */
export function revisedFields({ scene, before }: RevisedScene): Partial<Scene> {
  const body_text = keepMarkedLines(scene.body_text, before?.body_text)
  const fields: Partial<Scene> = {}
  for (const name of scriptFields) {
    if (scene[name] !== before?.[name]) Object.assign(fields, { [name]: scene[name] })
  }
  if (body_text !== before?.body_text) fields.body_text = body_text
  if (String(scene.characters) !== String(before?.characters ?? [])) fields.characters = scene.characters
  if (before?.is_omitted) fields.is_omitted = false
  return fields
}
