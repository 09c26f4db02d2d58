import type { Paragraph, TextRun } from '../content'

/** What a group does with what stands in it. */
export type Destination =
  | 'text'
  /** Text of which nothing is shown. */
  | 'skip'
  /** Facts of a shape: only pictures among them are shown. */
  | 'facts'
  | 'fonts'
  | 'colors'
  | 'styles'
  | 'label'
  | 'field'
  | 'picture'
  | 'bookmark'
  | 'title'

/** What a group inherits and, at its end, takes back. */
export interface RtfState {
  destination: Destination
  look: Omit<TextRun, 'text'>
  isHidden: boolean
  isUpperCase: boolean
  font: number
  /** How many signs behind a Unicode one are for programs that don't know it. */
  fallbackLength: number
  align: Paragraph['align']
  style: number
  level: number
  startsPage: boolean
  isInTable: boolean
  depth: number
  link?: string
  /** Whether the text stands for the page's number, in a head or foot. */
  isPageNumber?: boolean
}

export const plainLook = { look: {}, isHidden: false, isUpperCase: false } as const
export const plainParagraph = {
  align: undefined,
  style: 0,
  level: 0,
  startsPage: false,
  isInTable: false,
  depth: 1,
} as const

export const firstState: RtfState = {
  ...plainLook,
  ...plainParagraph,
  destination: 'text',
  font: 0,
  fallbackLength: 1,
}

const isOn = (value: number | undefined) => value !== 0

/** The words that change how the text behind them looks, or the paragraph in which it stands. */
export function changeState(
  state: RtfState,
  word: string,
  value: number | undefined,
  colorAt: (index: number) => string | undefined,
): RtfState | null {
  const withLook = (look: Partial<TextRun>): RtfState => ({ ...state, look: { ...state.look, ...look } })
  const toggle = (key: 'bold' | 'italics' | 'underline' | 'strike') =>
    withLook({ [key]: isOn(value) || undefined })
  switch (word) {
    case 'plain':
      return { ...state, ...plainLook }
    case 'pard':
      return { ...state, ...plainParagraph }
    case 'b':
      return toggle('bold')
    case 'i':
      return toggle('italics')
    case 'strike':
    case 'striked':
      return toggle('strike')
    case 'ulnone':
      return withLook({ underline: undefined })
    case 'super':
      return withLook({ script: isOn(value) ? 'sup' : undefined })
    case 'sub':
      return withLook({ script: isOn(value) ? 'sub' : undefined })
    case 'nosupersub':
      return withLook({ script: undefined })
    case 'cf':
      return withLook({ color: colorAt(value ?? 0) })
    case 'highlight':
    case 'cb':
    case 'chcbpat':
      return withLook({ mark: colorAt(value ?? 0) })
    case 'v':
    case 'deleted':
      return { ...state, isHidden: isOn(value) }
    case 'caps':
      return { ...state, isUpperCase: isOn(value) }
    case 'f':
      return { ...state, font: value ?? 0 }
    case 'uc':
      return { ...state, fallbackLength: value ?? 1 }
    case 'ql':
      return { ...state, align: undefined }
    case 'qc':
      return { ...state, align: 'center' }
    case 'qr':
      return { ...state, align: 'right' }
    case 'qj':
    case 'qd':
      return { ...state, align: 'justify' }
    case 's':
      return { ...state, style: value ?? 0 }
    case 'ilvl':
      return { ...state, level: value ?? 0 }
    case 'pagebb':
      return { ...state, startsPage: isOn(value) }
    case 'intbl':
      return { ...state, isInTable: true }
    case 'itap':
      return { ...state, isInTable: (value ?? 0) > 0, depth: Math.min(9, Math.max(1, value ?? 1)) }
    default:
      return /^ul[a-z]*$/.test(word) && word !== 'ulc' ? toggle('underline') : null
  }
}

/** Signs that have a word of their own. */
export const signs: Readonly<Record<string, string>> = {
  tab: '\t',
  line: '\n',
  '~': '\u00a0',
  _: '-',
  emdash: '—',
  endash: '–',
  bullet: '•',
  lquote: '‘',
  rquote: '’',
  ldblquote: '“',
  rdblquote: '”',
  emspace: ' ',
  enspace: ' ',
  qmspace: ' ',
  '\\': '\\',
  '{': '{',
  '}': '}',
}
