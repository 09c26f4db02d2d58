import type { Translate } from '@/i18n'
import type { ProcessorOutput } from './toolOutput'

/** The groups in the order in which the catalogue shows them. */
export const toolGroups = ['organize', 'edit', 'toPdf', 'fromPdf', 'optimize', 'secure', 'metadata'] as const
export type ToolGroup = (typeof toolGroups)[number]

type Words = (t: Translate) => string

interface OptionBase {
  label: Words
  hint?: Words
  /** Left out of the form while this is false. */
  isShown?: (options: Readonly<Record<string, unknown>>) => boolean
}

/** One field of a tool's form. `value` is what it begins with, and what counts where a chain says nothing. */
export type ToolOption = OptionBase &
  (
    | { kind: 'switch'; value: boolean }
    | { kind: 'choice'; value: string; choices: readonly { value: string; label: Words }[] }
    /** `isScale`: drawn as a scale to slide along. `isOptional`: 0 is an empty field. */
    | {
        kind: 'number'
        value: number
        min: number
        max: number
        unit?: Words
        isScale?: boolean
        isOptional?: boolean
      }
    | { kind: 'color'; value: string; palette: readonly string[] }
    /** A JPEG or PNG, whatever was chosen; the tool can't do without it. */
    | { kind: 'picture'; value: null }
    /** Further files of any kind, beside the one that the tool works on. */
    | { kind: 'files'; value: readonly File[] }
    /** What somebody has done by hand, such as marks on pages: the tool's own screen gives it. */
    | { kind: 'byHand'; value: readonly object[] }
    | { kind: 'text'; value: string; isNeeded?: boolean }
    /** A password is never stored. `isNew`: chosen here, so that password managers offer one. */
    | { kind: 'password'; value: ''; isNeeded?: boolean; isNew?: boolean }
    /** "1-3, 5", read by `parsePageRange`; empty means all pages, unless it `isNeeded`. */
    | {
        kind: 'pages'
        value: string
        isNeeded?: boolean
        /** Whether the pages are further ones, beside the one that somebody has pointed at: empty means none. */
        isExtra?: boolean
        /** Whether these pages go: the preview crosses them out. */
        isRemoval?: boolean
        /** Order or parts count, so pages aren't chosen by pressing them. */
        isList?: boolean
      }
  )

export type ToolOptions = Readonly<Record<string, ToolOption>>

/** What `run` gets. */
export type OptionValues<Options extends ToolOptions> = {
  readonly [Id in keyof Options]: Options[Id] extends { kind: 'switch' }
    ? boolean
    : Options[Id] extends { kind: 'number' }
      ? number
      : Options[Id] extends { kind: 'picture' }
        ? File | null
        : Options[Id] extends { kind: 'files' }
          ? readonly File[]
          : Options[Id] extends { kind: 'byHand'; value: infer Work }
            ? Work
            : string
} & {
  /** The name of the result, without its ending. */
  readonly name: string
  /** The ranges for tools with `picksPages`, one for each file; empty means all of its pages. */
  readonly pages: readonly string[]
}

/** Percent, and what is being done. */
export type ReportProgress = (percent: number, message?: string) => void

export interface PdfTool<Options extends ToolOptions = ToolOptions> {
  /** The tool's address below "/pdf-tools", and the name of its file. */
  slug: string
  /** What the worker knows it by, where that isn't the slug. */
  operation?: string
  group: ToolGroup
  /** The tool's place in the group. */
  order: number
  /** Used every day: it stands first, in bold. */
  isDaily?: boolean
  name: Words
  /** What the tool does, in one short sentence. */
  summary: Words
  /** What the button says: what happens when it is pressed. */
  action: (t: Translate, fileCount: number) => string
  /** Stands behind the source's name in the result's: "Script merged". */
  resultWord: Words
  /** Stands before the facts of the result. */
  successMessage?: Words
  /** What people call it, in both languages: the search finds it by these. */
  features: readonly string[]
  /** Which files the tool takes, as in a file input. */
  accept: string
  minFiles?: number
  /** 1, unless it says more. */
  maxFiles?: number
  /** Whether the tool takes no PDFs. It begins as soon as a file is chosen, as there is nothing to see before. */
  isConverter?: boolean
  /** Fetches what `run` will need, for whoever wants the first file to be quick. */
  prepare?: () => Promise<unknown>
  /** Whether single pages can be left out, in tools with several files. */
  picksPages?: boolean
  /** What comes out; unless it says more, PDFs, and no PDF from those that convert from one. */
  gives?: 'pdf' | 'other'
  /** Somebody has to look at each file: a workflow stops at this tool's page. */
  isByHand?: boolean
  options: Options
  /** Runs in a worker. It fetches its engine itself, so that the catalogue stays light. */
  run: (
    files: readonly [File, ...File[]],
    options: OptionValues<Options>,
    progress: ReportProgress,
  ) => Promise<ProcessorOutput>
}

/** Lets `run` know the types of its options; from then on all tools are alike. */
export const pdfTool = <const Options extends ToolOptions>(tool: PdfTool<Options>): PdfTool =>
  tool as unknown as PdfTool

export const pdfFiles = '.pdf,application/pdf'

export const isPdfFile = ({ name, type }: File): boolean => type === 'application/pdf' || /\.pdf$/i.test(name)

/** The options with all that was left out, and within their limits. */
export function settleOptions(
  { options }: PdfTool,
  files: readonly File[],
  given: Readonly<Record<string, unknown>>,
): OptionValues<ToolOptions> {
  const values: Record<string, unknown> = {
    name: typeof given.name === 'string' && given.name.trim() ? given.name.trim() : stemOf(files[0]?.name),
    pages: Array.isArray(given.pages) ? given.pages.map(String) : [],
  }
  for (const [id, option] of Object.entries(options)) {
    // Other scripts name a resolution by its number.
    const value = option.kind === 'choice' && typeof given[id] === 'number' ? String(given[id]) : given[id]
    const fits =
      typeof value === typeof option.value &&
      (option.kind !== 'byHand' || Array.isArray(value)) &&
      (option.kind !== 'choice' || option.choices.some((choice) => choice.value === value)) &&
      !Number.isNaN(value)
    values[id] = !fits
      ? option.value
      : option.kind === 'number'
        ? Math.min(option.max, Math.max(option.min, value as number))
        : value
  }
  return values as OptionValues<ToolOptions>
}

/** The name without its ending. */
export const stemOf = (name = ''): string => name.replace(/(?<=.)\.[a-z0-9]{1,5}$/i, '') || 'file'
