/*
 * Gathers photographed or picked pages into a scan, lets each be arranged, cropped, turned and
 * filtered, and sends their images to a worker that makes one PDF. The pages live in useScan and
 * are changed through its dispatch, while this component keeps only what is on screen: the chosen
 * page, the open panel, the camera and the name. Control runs through a ladder of early returns:
 * loading, finished result, picture still being cut, no pages, and last the editor. Hooks stand
 * above that ladder, so they run in the same order on each render.
 */
import { twoDigits } from '@common/wallTime'
import { Camera, Check, ChevronLeft, ChevronRight, Crop, SunMedium, Trash2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { type PdfTool, WorkerPdfProcessor } from '@/data/pdf-tools'
import type { ScanFilter } from '@/data/scanner'
import { useTranslation } from '@/i18n'
import {
  Button,
  EmptyState,
  IconButton,
  Notice,
  Segmented,
  TextField,
  ToggleSwitch,
} from '@/shared/components'
import { RangeSlider } from '@/shared/components/RangeSlider'
import { Spinner } from '@/shared/components/Spinner'
import { DocumentScanner } from '@/shared/components/scanner'
import { CornerAdjust } from '../scan/CornerAdjust'
import { DiscardScanDialog } from '../scan/DiscardScanDialog'
import { discardKeptScan } from '../scan/keptScan'
import { PageStrip } from '../scan/PageStrip'
import { mostScanPages } from '../scan/scanPages'
import { TurnButton } from '../scan/TurnButton'
import { usePageFilter } from '../scan/usePageFilter'
import { useScan } from '../scan/useScan'
import { FilePicture } from '../shell/FilePicture'
import { StartButton } from '../shell/StartButton'
import { ToolFrame } from '../shell/ToolFrame'
import { ToolResult } from '../shell/ToolResult'
import { usePendingFile } from '../shell/usePendingFile'
import { useToolRun } from '../shell/useToolRun'
import './scan-document.css'

/** "Scan-2026-02-18-0645" */
function nameOfNow(): string {
  // A single Date serves both halves, so the day and the time can't come from different sides of
  // midnight. getMonth counts from 0, hence the + 1: February is 1 there and 02 in the name.
  const now = new Date()
  const parts = [now.getFullYear(), now.getMonth() + 1, now.getDate()]
  const time = [now.getHours(), now.getMinutes()]
  return `Scan-${parts.map(twoDigits).join('-')}-${time.map(twoDigits).join('')}`
}

/** Paper before the camera, page by page, and then one PDF. */
export default function ScanDocumentTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const scan = useScan()
  const { pages, dispatch } = scan
  // null means that nobody has opened or closed the camera yet, and isCameraOpen then goes by
  // whether there are pages. Once this is true or false, it overrules that.
  const [isScanning, setIsScanning] = useState<boolean | null>(null)
  // An id rather than an index, so a chosen page stays chosen when the order changes.
  const [chosen, setChosen] = useState<string>()
  // One value for both panels, so that they can't be open together.
  const [panel, setPanel] = useState<'corners' | 'light' | null>(null)
  const [isDiscarding, setIsDiscarding] = useState(false)
  // The function itself is passed, so React calls it for the first render only and the name
  // doesn't change while somebody is typing in it.
  const [name, setName] = useState(nameOfNow)
  const [isSearchable, setIsSearchable] = useState(false)
  const toolRun = useToolRun(() => new WorkerPdfProcessor(tool))
  usePendingFile(tool.slug, (file) => void scan.addFiles([file]))

  // findIndex gives -1 while nothing is chosen and after the chosen page was removed; Math.max
  // turns that into the first page. With three pages and the third, chosen one removed, -1 becomes
  // 0. Without pages the place is 0 as well, and page is undefined.
  const place = Math.max(
    0,
    pages.findIndex(({ id }) => id === chosen),
  )
  const page = pages[place]
  // Takes the id instead of reading the current page, so a change that arrives late still names
  // the page it was meant for.
  const update = (id: string, patch: Partial<(typeof pages)[number]>) =>
    dispatch({ type: 'update', id, patch })
  // Called before the early returns, so page can still be undefined here. The filter is in edit
  // mode only while the light panel is open.
  const look = usePageFilter(page, panel === 'light' ? 'edit' : 'view', scan.cvReady, update)
  const isDone = toolRun.run.state === 'done'
  // Carries isDone to the cleanup below. That effect has no dependencies, so its closure would
  // know only the value of the first render, which is why it reads a ref. Going back from the
  // result makes isDone false again, and leaving after that keeps the scan.
  const wasSaved = useRef(false)
  useEffect(() => {
    wasSaved.current = isDone
  }, [isDone])
  // Who leaves with the PDF needs the pages no more.
  useEffect(() => () => void (wasSaved.current && discardKeptScan()), [])

  const title = tool.name(t)
  // Has to come before isCameraOpen is worked out: pages that are not loaded yet look like no
  // pages, and the camera would open over a scan that is about to return.
  if (!scan.isLoaded) {
    return (
      <ToolFrame title={title}>
        <Spinner />
      </ToolFrame>
    )
  }
  // Whoever comes here wants to scan, unless there is a scan already.
  const isCameraOpen = isScanning ?? !pages.length
  // Is false while the camera is closed, which React renders as nothing. Both the empty screen and
  // the editor place it, so it can be open with or without pages.
  const camera = isCameraOpen && (
    <DocumentScanner
      title={title}
      isBusy={scan.isBusy}
      onShot={(shot) => {
        // Matters most for the first shot: while isScanning is still null, the first page to
        // arrive would make isCameraOpen false and close the camera.
        setIsScanning(true) // The camera stays open for the next page.
        void scan.addShot(shot, setChosen)
      }}
      onFiles={(files) => {
        // Picked files close the camera at once, so the screen for a picture in progress can show
        // while they are worked on.
        setIsScanning(false)
        void scan.addFiles(files, setChosen)
      }}
      onClose={() => setIsScanning(false)}
      end={
        <button type="button" className="side" onClick={() => setIsScanning(false)}>
          <Check aria-hidden="true" />
          {pages.length
            ? t('documentScanner.actions.done', 'Done ({count})', { count: pages.length })
            : t('documentScanner.actions.finish', 'Done')}
        </button>
      }
    />
  )
  // The result goes before the camera and the editor. Its way back resets only the run; the pages
  // stay in useScan, so the editor returns with them.
  if (toolRun.run.state === 'done') {
    return (
      <ToolFrame title={title}>
        <ToolResult output={toolRun.run.output} onBack={toolRun.reset} />
      </ToolFrame>
    )
  }
  // Shows the first picture still in work, and undefined means there is none. While the camera is
  // open this screen is passed over, or it would replace the camera between two shots.
  const [taken] = scan.taking
  if (taken && !isCameraOpen) {
    return (
      <ToolFrame title={title}>
        <div className="sides">
          <section className="ui-card scan-page" aria-busy="true">
            <FilePicture file={taken} />
          </section>
          <section className="options ui-card" role="status">
            <Spinner /> {t('documentScanner.status.taken', 'Cutting out the paper')}
          </section>
        </div>
      </ToolFrame>
    )
  }
  // Reached only when there are no pages, since place otherwise points at one. Somebody who closes
  // the camera without a shot ends here and can open it again.
  if (!page) {
    return (
      <>
        {camera}
        <ToolFrame title={title}>
          <EmptyState
            icon={Camera}
            title={tool.summary(t)}
            action={{
              label: t('documentScanner.actions.open', 'Open camera'),
              onClick: () => setIsScanning(true),
            }}
          />
        </ToolFrame>
      </>
    )
  }
  const filters: { value: ScanFilter; label: string }[] = [
    { value: 'auto', label: t('documentScanner.filters.auto', 'Auto') },
    { value: 'color', label: t('documentScanner.filters.color', 'Color') },
    { value: 'grayscale', label: t('documentScanner.filters.grayscale', 'Gray') },
    { value: 'bw', label: t('documentScanner.filters.bw', 'Text') },
    { value: 'whiteboard', label: t('documentScanner.filters.whiteboard', 'Board') },
  ]
  // The array order is the page order, and the names are numbered anew on each render: a page
  // moved from third to first place goes out as 1.jpg.
  const files = pages.map(({ imageBlob }, index) => new File([imageBlob], `${index + 1}.jpg`))
  // Moves the shown page by one place. For page 3 of 5, place is 2 and a step of -1 sends from 2
  // to 1. There is no range check here: the buttons that call it are disabled at the first and the
  // last page.
  const moveBy = (by: number) => dispatch({ type: 'reorder', from: place, to: place + by })
  // Pressing the button of the open panel closes it; the other button swaps the panels directly.
  const toggle = (next: typeof panel) => setPanel(panel === next ? null : next)
  const position = t('documentScanner.pageOf', 'Page {page} of {all}', { page: place + 1, all: pages.length })
  return (
    <>
      {camera}
      <ToolFrame title={title} subtitle={position}>
        {scan.restored && (
          <Notice tone="info" onClose={() => dispatch({ type: 'consumeRestoreFlag' })}>
            {t('documentScanner.restored', 'These pages are from your last scan.')}
          </Notice>
        )}
        <div className="sides">
          <section className="ui-card scan-page" aria-label={position}>
            {panel === 'corners' && page.photoBlob ? (
              <CornerAdjust
                key={page.id}
                photo={page.photoBlob}
                corners={page.corners}
                onApply={(filterSourceBlob, corners) => {
                  // The new cut-out and the corners it was made with go in one patch, so the page
                  // never has one without the other.
                  look.replaceSheet({ filterSourceBlob, corners })
                  setPanel(null)
                }}
                onRetake={() => {
                  // Retaking is removing and then scanning again. The camera must be opened
                  // expressly, because isScanning is often false by now and the person would
                  // otherwise land on another page or on the empty screen.
                  dispatch({ type: 'remove', id: page.id })
                  setPanel(null)
                  setIsScanning(true)
                }}
              />
            ) : (
              <FilePicture file={page.imageBlob} />
            )}
          </section>
          <section className="options ui-card" aria-label={t('pdfTools.options', 'Options')}>
            <PageStrip
              pages={pages}
              selected={page.id}
              onSelect={setChosen}
              onMove={(from, to) => dispatch({ type: 'reorder', from, to })}
              onAdd={pages.length < mostScanPages ? () => setIsScanning(true) : undefined}
            />
            <div className="line scan-tools">
              <IconButton
                icon={ChevronLeft}
                label={t('documentScanner.actions.earlier', 'Move page forward')}
                disabled={!place}
                onClick={() => moveBy(-1)}
              />
              <IconButton
                icon={ChevronRight}
                label={t('documentScanner.actions.later', 'Move page back')}
                disabled={place === pages.length - 1}
                onClick={() => moveBy(1)}
              />
              <TurnButton page={page} onTurn={look.replaceSheet} />
              <IconButton
                icon={Crop}
                label={t('documentScanner.actions.corners', 'Adjust corners')}
                aria-pressed={panel === 'corners'}
                disabled={!page.photoBlob}
                onClick={() => toggle('corners')}
              />
              <IconButton
                icon={SunMedium}
                label={t('documentScanner.actions.brightness', 'Brightness and contrast')}
                aria-pressed={panel === 'light'}
                onClick={() => toggle('light')}
              />
              <IconButton
                icon={Trash2}
                label={t('documentScanner.actions.remove', 'Remove page')}
                onClick={() =>
                  pages.length > 1 ? dispatch({ type: 'remove', id: page.id }) : setIsDiscarding(true)
                }
              />
            </div>
            <Segmented
              label={t('documentScanner.filters.label', 'Look')}
              value={look.filter}
              onChange={look.commitFilter}
              segments={filters}
            />
            {panel === 'light' &&
              (['brightness', 'contrast'] as const).map((side) => (
                <RangeSlider
                  key={side}
                  label={
                    side === 'brightness'
                      ? t('documentScanner.brightness', 'Brightness')
                      : t('documentScanner.contrast', 'Contrast')
                  }
                  min={-100}
                  max={100}
                  value={look[side]}
                  text={String(look[side])}
                  onChange={(value) => update(page.id, { [side]: value })}
                />
              ))}
            <TextField label={t('pdfTools.fileName', 'File name')} value={name} onChange={setName} />
            <ToggleSwitch
              label={t('pdfTools.scan-document.searchable', 'Searchable PDF')}
              checked={isSearchable}
              onChange={() => setIsSearchable(!isSearchable)}
            />
            <Button variant="quiet" onClick={() => setIsDiscarding(true)}>
              {t('documentScanner.actions.discard', 'Discard scan')}
            </Button>
            <StartButton
              label={tool.action(t, pages.length)}
              files={files}
              toolRun={toolRun}
              onStart={() =>
                void toolRun.start({
                  files,
                  options: { name: name.trim() || nameOfNow(), searchable: isSearchable },
                })
              }
            />
          </section>
        </div>
        <DiscardScanDialog
          isOpen={isDiscarding}
          count={pages.length}
          onKeep={() => setIsDiscarding(false)}
          onDiscard={() => {
            // After the discard there are no pages, and with isScanning at null that alone would
            // open the camera again. Setting it to false leads to the empty screen instead.
            scan.discard()
            setIsDiscarding(false)
            setIsScanning(false)
          }}
        />
      </ToolFrame>
    </>
  )
}
