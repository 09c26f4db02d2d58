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
