import type { XmlElement } from '@/shared/utils/parseXml'
import type { LossCounter } from '../losses'
import type { OpenPackage } from '../openPackage'

/** Which placeholder of a layout or master a shape belongs to. */
export interface Placeholder {
  type: string
  index: string | undefined
}

/** A slide, its layout or its master: each draws its own shapes, and finds pictures from its own part. */
export interface Sheet {
  part: string
  root: XmlElement
}

/** What the readers of a slide's pieces share. */
export interface Source {
  files: OpenPackage
  counter: LossCounter
  /** The slide, layout or master that is being drawn. */
  sheet: Sheet
  /** The sheets above it, from the slide up: what it doesn't say, these do. */
  parents: readonly Sheet[]
  /** The texts' usual looks, of the presentation. */
  defaults: XmlElement | undefined
  theme: ReadonlyMap<string, string>
  slideNumber: number
}

/** A place in points. */
export interface Frame {
  x: number
  y: number
  width: number
  height: number
}

export const unitsPerPoint = 12700
