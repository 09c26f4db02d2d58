/*
 * Runs a tool on several files whose order and pages can be changed first. The list of entries is
 * the one source: rows edit it by id, and from it follow the files that take part, the page total
 * and whether enough files are there. On start the files go to the processor together with a list
 * of page ranges in the same order. Without entries there is only the uploader, and a finished run
 * shows its result until it is reset.
 */
import { type ReactNode, useMemo, useRef, useState } from 'react'
import { type PdfToolProcessor, writePageRange } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { FileUploader } from '@/shared/components'
import { SortableList } from '@/shared/components/SortableItem'
import { generateId } from '@/shared/utils/generateId'
import { type ChosenFile, FileRow, pagesLeft } from './FileRow'
import { StartButton } from './StartButton'
import { ToolFrame } from './ToolFrame'
import { ToolResult } from './ToolResult'
import { usePendingFile } from './usePendingFile'
import { useToolRun } from './useToolRun'

/** What is left of a file; empty for all of it. */
const rangeOf = ({ out, pageCount = 0 }: ChosenFile) =>
  out.size
    ? writePageRange(
        Array.from({ length: pageCount }, (_, index) => index + 1).filter((page) => !out.has(page)),
      )
    : ''

interface GenericMultiFilePdfToolProps {
  slug: string
  title: string
  acceptedFileTypes: string
  minFiles?: number
  maxFiles?: number
  /** Labels the button that starts the work. */
  processLabel: (fileCount: number) => string
  createProcessor: () => PdfToolProcessor
  /**
   * Gets just the files that take part. A pages key in what it returns would be overwritten in
   * start.
   */
  options: (files: readonly File[]) => Readonly<Record<string, unknown>>
  picksPages?: boolean
  successMessage?: string
  /** The tool's options. */
  children?: (files: readonly File[]) => ReactNode
}

/** The page of a tool for several files, in an order that can be changed. */
export function GenericMultiFilePdfTool({
  slug,
  title,
  acceptedFileTypes,
  minFiles = 1,
  maxFiles = Number.POSITIVE_INFINITY,
  processLabel,
  createProcessor,
  options,
  picksPages = false,
  successMessage,
  children,
}: GenericMultiFilePdfToolProps) {
  const { t, tPlural } = useTranslation()
  const [chosen, setChosen] = useState<readonly ChosenFile[]>([])
  const toolRun = useToolRun(createProcessor)
  // The list's section, which takes the focus after a removal. Its tabIndex of -1 makes that
  // possible without adding a stop for the Tab key.
  const rows = useRef<HTMLElement>(null)

  // Appends and then cuts at maxFiles, so earlier files have precedence: with a limit of 3 and two
  // chosen, only the first of three new ones gets in. The default limit of infinity cuts nothing.
  const add = (files: readonly File[]) =>
    setChosen((before) =>
      [...before, ...files.map((file) => ({ id: generateId(), file, out: new Set<number>() }))].slice(
        0,
        maxFiles,
      ),
    )
  // Entries that aren't meant keep their identity, and edit is applied to the newest version of
  // the one that is.
  const change = (id: string, edit: (file: ChosenFile) => ChosenFile) =>
    setChosen((before) => before.map((file) => (file.id === id ? edit(file) : file)))
  const remove = (id: string) => {
    setChosen((before) => before.filter((file) => file.id !== id))
    rows.current?.focus() // The button that was pressed is gone.
  }
  usePendingFile(slug, (file) => add([file]))
  // A file of which nothing is left takes no part.
  const taken = useMemo(() => chosen.filter((entry) => pagesLeft(entry) !== 0), [chosen])
  // Follows taken, in which unread files remain: their pagesLeft is undefined, which is not 0.
  // Memoised, so the array changes only along with the entries.
  const files = useMemo(() => taken.map(({ file }) => file), [taken])

  // Takes the entries as an argument, since going on without a file starts before the shortened
  // list is in state. Place by place, pages belongs to files: a five-page file without page 2 gets
  // the range for 1, 3, 4 and 5, an untouched one an empty string. It is spread last so that it
  // wins over the tool's options.
  const start = (entries: readonly ChosenFile[]) => {
    const files = entries.map(({ file }) => file)
    void toolRun.start({ files, options: { ...options(files), pages: entries.map(rangeOf) } })
  }

  // Asks chosen, not taken: if each file has lost all its pages, the rows stay and pages can be
  // put back.
  if (!chosen.length) {
    return (
      <ToolFrame title={title}>
        <FileUploader multiple accept={acceptedFileTypes} onFiles={add} />
      </ToolFrame>
    )
  }
  const { run } = toolRun
  if (run.state === 'done') {
    return (
      <ToolFrame title={title}>
        <ToolResult output={run.output} message={successMessage} onBack={toolRun.reset} />
      </ToolFrame>
    )
  }
  // Unread files add 0, so three pages, an unread file and five pages show 8. At 0 the figure is
  // hidden.
  const pageCount = taken.reduce((sum, entry) => sum + (pagesLeft(entry) ?? 0), 0)
  // Counts only files that take part. With a minimum of 2 and two files chosen, one of them
  // emptied, one is missing and the button gives the reason.
  const missing = minFiles - files.length
  return (
    <ToolFrame title={title}>
      <div className="sides">
        <section ref={rows} tabIndex={-1} className="ui-card" aria-label={t('pdfTools.files', 'Files')}>
          <SortableList items={chosen} onReorder={setChosen}>
            {chosen.map((entry) => (
              <FileRow
                key={entry.id}
                entry={entry}
                picksPages={picksPages}
                onChange={(edit) => change(entry.id, edit)}
                onRemove={() => remove(entry.id)}
              />
            ))}
          </SortableList>
          {chosen.length < maxFiles && (
            <FileUploader
              multiple
              accept={acceptedFileTypes}
              label={t('pdfTools.addFiles', 'Add more files')}
              onFiles={add}
            />
          )}
        </section>
        <section className="options ui-card" aria-label={t('pdfTools.options', 'Options')}>
          {pageCount > 0 && (
            <p className="figure">
              {pageCount}
              <small>{tPlural('pdfTools.pages', pageCount, { one: 'page', other: 'pages' })}</small>
            </p>
          )}
          {children?.(files)}
          <StartButton
            label={processLabel(files.length)}
            files={files}
            disabledReason={missing > 0 ? t('pdfTools.tooFew', 'Add another file first') : undefined}
            toolRun={toolRun}
            onStart={() => start(taken)}
            onGoOn={(without) => {
              // Drops the file from the list and starts at once with the rest. The state isn't
              // updated until the next render, so the same filter is applied to taken by hand.
              setChosen((before) => before.filter(({ file }) => file !== without))
              start(taken.filter(({ file }) => file !== without))
            }}
          />
        </section>
      </div>
    </ToolFrame>
  )
}
