/*
 * Lists the attachments of a file and has the ticked ones removed. Choosing a file starts a
 * listing run of the same worker that later does the removal. Its table becomes the checkboxes,
 * and the ticked positions go back as a comma-separated list. The button waits for a tick, except
 * after a failed listing.
 */
import { useRef, useState } from 'react'
import { type PdfTool, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { Checkbox } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { GenericPdfTool } from '../shell/GenericPdfTool'
import { useResultName } from '../shell/useResultName'

/**
 * Each attachment is a row of strings, of which the screen reads the name first and the page
 * second. A page of '0' is shown without a page number.
 */
type Found = { state: 'looking' | 'failed' } | { state: 'ready'; attachments: readonly (readonly string[])[] }

/** Shows what is attached, to choose what goes. */
export default function EditAttachmentsTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const latest = useRef<File>(null)
  const [found, setFound] = useState<Found>({ state: 'looking' })
  // Holds positions in the listing, not names, so two attachments of the same name can be ticked
  // apart. Ticking the first and third sends "0,2".
  const [chosen, setChosen] = useState<ReadonlySet<number>>(new Set())
  const { nameFor, renderField } = useResultName(tool)

  const look = async (file: File) => {
    // Set before the wait, so that the check after it can compare; old ticks go too, as their
    // positions mean nothing in another file.
    latest.current = file
    setFound({ state: 'looking' })
    setChosen(new Set())
    const output = await new WorkerPdfProcessor(tool).process({ files: [file], options: { isListing: true } })
    // A listing that ends after another file was chosen is dropped.
    if (latest.current !== file) return
    setFound(
      output.success ? { state: 'ready', attachments: output.metadata?.table ?? [] } : { state: 'failed' },
    )
  }
  const toggle = (place: number) => {
    const next = new Set(chosen)
    // Deleting returns false where the place was not ticked, and then it is added. The copy above
    // gives React a new set to notice.
    if (!next.delete(place)) next.add(place)
    setChosen(next)
  }
  return (
    <GenericPdfTool
      slug={tool.slug}
      title={tool.name(t)}
      accept={tool.accept}
      processLabel={tool.action(t, 1)}
      createProcessor={() => new WorkerPdfProcessor(tool)}
      onFileSelect={(file) => void look(file)}
      // Where looking failed, the button tells why.
      isProcessDisabled={() => found.state !== 'failed' && !chosen.size}
      options={(file) => ({ name: nameFor(file), remove: [...chosen].join(',') })}
    >
      {(file) => (
        <>
          {renderField(file)}
          {found.state === 'looking' && <Spinner />}
          {found.state === 'ready' && !found.attachments.length && (
            <p className="secondary">
              {t('pdfTools.edit-attachments.none', 'Nothing is attached to this file.')}
            </p>
          )}
          {found.state === 'ready' &&
            found.attachments.map(([name = '', page], place) => (
              <Checkbox
                // biome-ignore lint/suspicious/noArrayIndexKey: the list of a file never changes
                key={place}
                checked={chosen.has(place)}
                onChange={() => toggle(place)}
              >
                {page === '0' ? name : `${name} (${t('pdfTools.page', 'Page')} ${page})`}
              </Checkbox>
            ))}
        </>
      )}
    </GenericPdfTool>
  )
}
