import type { XmlElement } from '@/shared/utils/parseXml'
import type { Block } from '../content'
import type { LossCounter } from '../losses'
import type { OpenPackage } from '../openPackage'
import type { Numbering } from './numbering'
import type { Styles } from './styles'

/** What the readers of a document's pieces share. */
export interface Source {
  files: OpenPackage
  /** The part in which the pieces stand: pictures and links are found from there. */
  part: string
  styles: Styles
  numbering: Numbering
  counter: LossCounter
  /** Paragraphs to which links of the document lead. */
  targets: ReadonlySet<string>
  notes: NoteList
  /** The sections, named by their properties, after which a new page begins. */
  endsOfPages: ReadonlySet<XmlElement>
  /** Text boxes hold whole paragraphs and tables. */
  readBlocks: (parent: XmlElement, source: Source) => Block[]
  /** Page numbers of the original mean nothing here. */
  isHeadOrFoot?: boolean
}

export interface NoteList {
  /** Notes it for the end, and answers its number. */
  refer: (kind: 'footnote' | 'endnote', id: string) => string
}
