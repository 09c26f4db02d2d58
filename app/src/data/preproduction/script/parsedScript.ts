import type { SceneHeading } from './sceneHeading'

/** A scene as a script has it; the names are those of the record. */
export interface ParsedScene extends SceneHeading {
  body_text: string
  page_eighths: number
  characters: string[]
}

export interface ParsedScript {
  scenes: ParsedScene[]
  /** Numbers of scenes that the script only lists as omitted. */
  omitted: string[]
}

export const linesPerPage = 55

/** The length that a script is given in: whole eighths, and none for less than half of the first. */
export const toEighths = (pages: number): number => Math.max(1, Math.round(pages * 8))

/** A script without numbers gets them in its order: shots, schedules and slates name scenes by them. */
export const withSceneNumbers = (script: ParsedScript): ParsedScript =>
  script.scenes.some(({ scene_number }) => scene_number)
    ? script
    : {
        ...script,
        scenes: script.scenes.map((scene, index) => ({ ...scene, scene_number: String(index + 1) })),
      }
