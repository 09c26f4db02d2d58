/*
 * Shows the editor of one call sheet and keeps three things side by side: the sheet, the project
 * as it is now, and the paper made from both. Live data from the project goes into the snapshot
 * sync, whose drifts feed the notices and the marks in the navigation. Edits in the sections go
 * out through editSheet. Preview, export and publishing share one collect function, so they draw
 * on the same data. A phone gets one step at a time, while wider screens get all sections in one
 * form.
 */
import { Eye, Send, TriangleAlert } from 'lucide-react'
import { type ReactNode, use, useRef, useState } from 'react'
import {
  absentFromDrives,
  countPeople,
  datesOf,
  effectiveSchedule,
  factsOfPaper,
  findPlaceQuestion,
  isOutdated,
  placeOfDay,
  snapshotOf,
  titleOnPaper,
  weatherOf,
  withPlacesOf,
} from '@/data/call-sheets'
import { printableText } from '@/data/pdf'
import { findShootDay } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice, ProgressBar } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { PaperPreview } from '@/shared/components/PaperPreview'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useTopLine } from '@/shared/contexts/topLine'
import { useMissingPictures } from '@/shared/hooks/documents/useMissingPictures'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import type { Project } from '@/types'
import { DriftNotice } from '../drift/DriftNotice'
import { driftLines, driftSections } from '../drift/driftLines'
import { PublishDialog } from '../PublishDialog'
import { CallSheetPreviewPanel } from '../preview/CallSheetPreviewPanel'
import { useSheetPaper } from '../preview/useSheetPaper'
import { AbsentCast } from '../sections/AbsentCast'
import { useLiveSheetData } from '../useLiveSheetData'
import type { EditSheet } from '../useSheets'
import { PlaceNotice } from './PlaceNotice'
import { SectionNav } from './SectionNav'
import { SheetHead } from './SheetHead'
import { StepView } from './StepView'
import { builderSections, lockIdOf } from './sheetSections'
import { useCallSheetSectionNav } from './useCallSheetSectionNav'
import { useCallSheetSnapshotSync } from './useCallSheetSnapshotSync'
import './CallSheetBuilder.css'

interface CallSheetBuilderProps {
  project: Project
  sheet: CallSheet
  editSheet: EditSheet
}

/** Turns a shooting day into its call sheet: the form, and beside it the paper as it will be. */
export function CallSheetBuilder({ project, sheet, editSheet }: CallSheetBuilderProps) {
  const { t, locale } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const isPhone = useMediaQuery('(max-width: 767px)')
  // Between the two limits, say at 1024 px, neither query matches: the panel then stands inside
  // the form, and the head gets a Preview button.
  const hasPaper = useMediaQuery('(min-width: 1280px)')
  const [isPreviewOpen, setIsPreviewOpen] = useState(false)
  const [isPublishing, setIsPublishing] = useState(false)
  // Only the wide layout attaches this ref; on a phone it stays null.
  const form = useRef<HTMLDivElement>(null)
  const liveData = useLiveSheetData(project)
  const sync = useCallSheetSnapshotSync({ project, sheet, editSheet, snapshotFor: liveData.snapshotFor })
  const collect = useSheetPaper(project, liveData)
  const tellMissing = useMissingPictures()
  const { activeSection, scrollToSection } = useCallSheetSectionNav(form)

  // A sheet can span several dates. The first one gives the heading, the file name and the place;
  // without any it is an empty string.
  const [date = ''] = datesOf(sheet)
  const title = sheet.title?.trim() || t('callSheet.one', 'Call sheet')
  const dayText = formatPeriodInWords(date, date, locale)
  // The language of the paper, which may differ from that of the screen. Preview, export and
  // publishing all take this one.
  const language = sheet.pdfLanguage || locale
  const schedule = effectiveSchedule(sheet)
  const snapshot = snapshotOf(sheet, date)
  // With a snapshot the place is read from it, joined with the places of the project; before the
  // first snapshot the project itself answers.
  const place = placeOfDay(snapshot ? withPlacesOf(snapshot, project) : project, date)
  const crewCount = snapshot?.crew.length ?? 0
  // Without a snapshot there is nobody to count yet, so both numbers are 0.
  const peopleCount = snapshot ? countPeople(sheet, snapshot) : 0
  useTopLine({ title, subtitle: `${title}, ${dayText}`, parent: '?tab=call-sheets' })

  // The kind of paper in the file name is worded in the language of the paper, not of the screen.
  // The paper texts are loaded only when a file is to be named.
  const nameFile = async () => {
    const { inPaperLanguage } = await import('@/data/pdf/paperTexts')
    const kind = await inPaperLanguage(
      language,
      (words) => titleOnPaper(sheet, words) || words('callSheet.one', 'Call sheet'),
    )
    return paperFileName(project, kind, date)
  }
  const { progress, exportPaper } = usePageExport({
    paper: {
      label: t('callSheet.export', 'Export call sheet'),
      kind: 'callSheet',
      make: async (exportPdf) => {
        const data = await collect(sheet)
        // Missing pictures are told only after an export that went through; one that returns false
        // stays silent.
        if (await exportPdf('callSheet', data, await nameFile(), { language })) tellMissing(data.missing)
      },
    },
  })

  // The same props go to each section, on the phone as well as in the form. `live` covers the
  // first date only, even when the sheet has more.
  const section = {
    project,
    sheet,
    date,
    editSheet,
    liveData,
    live: sync.live.get(date),
  }
  const sections = builderSections(t, section)
  const { drifts } = sync
  // Two drifts that touch the same section mark it once.
  const marked = new Set(drifts.flatMap((drift) => [...driftSections(drift)]))
  // This is false without drifts, and the phone layout relies on that: it shows the panel only
  // together with this notice. Equal lines from several drifts are merged, and the line about the
  // other times comes last.
  const driftNotice = drifts.length > 0 && (
    <DriftNotice
      lines={[
        ...new Set(drifts.flatMap((drift) => driftLines(drift, t))),
        ...(sync.movesTimes ? [t('callSheet.drift.along', 'All other times move with the call')] : []),
      ]}
      onTake={sync.handleSyncFromProject}
    />
  )
  const placeQuestion = findPlaceQuestion(project, sheet, liveData.dayPlan)
  const shootDay = findShootDay(project, date)
  // Keyed by id, so somebody who works on two days of the sheet is listed once, with the data of
  // the later day in the list.
  const crew = new Map(
    datesOf(sheet).flatMap((day) => liveData.crewFor(project, day).map((member) => [member.id, member])),
  )
  const absent = absentFromDrives(sheet, [...crew.values()], liveData.crew)
  // The question about the place takes precedence: while it is open, the drift notice is held
  // back, though the marks in the navigation remain.
  const notice = (
    <>
      {placeQuestion ? <PlaceNotice projectId={project.id} question={placeQuestion} /> : driftNotice}
      <AbsentCast {...section} />
      {absent.length > 0 && (
        <Notice tone="warning">
          {t('callSheet.drives.absent', 'Not there that day, but named under Drives: {names}', {
            names: absent.join(', '),
          })}
        </Notice>
      )}
    </>
  )
  // A function, because a sheet that was never published does not need the facts for `isOld`; the
  // publish dialog asks for them when it is drawn.
  const facts = () => factsOfPaper(project, sheet, liveData.dayPlan)
  // Whoever has moved a call must not leave while the crew still reads the old one.
  const isOld = !!sheet.published && isOutdated(sheet, facts())
  // One element for three spots: the head, the actions of the preview dialog and, on a phone, the
  // renewal beside Preview.
  const publishButton = (
    <Button
      data-edits
      icon={isOld ? TriangleAlert : Send}
      onClick={() => {
        // The button also stands inside the preview dialog, so that one is closed first; otherwise
        // both dialogs would be open together.
        setIsPreviewOpen(false)
        setIsPublishing(true)
      }}
    >
      {isOld
        ? t('callSheet.publish.again', 'Publish again')
        : t('callSheet.publish.button', 'Generate & Publish')}
    </Button>
  )
  // A name that no font can write would leave an empty place on the paper.
  const unprintable = namesOn(sheet).filter((name) => !printableText(name))
  // Used in the panel and in the preview dialog alike. The key starts a fresh preview when another
  // sheet is opened.
  const paper = (
    <>
      {unprintable.length > 0 && (
        <Notice tone="warning">
          {t(
            'callSheet.preview.unprintable',
            'The paper has no letters for {names}. Write the name in Latin letters.',
            {
              names: unprintable.join(', '),
            },
          )}
        </Notice>
      )}
      <PaperPreview
        key={sheet.id}
        kind="callSheet"
        // The project holds the sheet: whenever either changes, the paper is drawn again.
        content={project}
        locale={language}
        collect={async () => {
          const data = await collect(sheet)
          // A sheet without days gives null instead of a paper with nothing on it.
          return data.days.length ? data : null
        }}
      />
    </>
  )
  // Stands beside the form on wide screens, at the top of the form on middle ones, and on a phone
  // only while there is a drift. Its sync button runs the same handler as the drift notice.
  const panel: ReactNode = (
    <CallSheetPreviewPanel
      t={t}
      variant={hasPaper ? 'desktop' : 'mobile'}
      projectName={project.name}
      clientName={project.client ?? ''}
      crewCount={crewCount}
      shootDayLabel={
        shootDay
          ? t('callSheet.preview.dayOf', '{day} of {total}', { day: shootDay.day, total: shootDay.total })
          : ''
      }
      location={place?.name ?? ''}
      weatherSnippet={weatherOf(sheet)}
      schedule={schedule}
      snapshotAt={sheet.snapshot?.snapshotAt}
      hasDrift={drifts.length > 0}
      autoSync={Boolean(sheet.autoSync)}
      onToggleAutoSync={() =>
        editSheet((current) => ({ ...current, autoSync: !current.autoSync }), { keepsPaper: true })
      }
      onSync={sync.handleSyncFromProject}
    >
      {paper}
    </CallSheetPreviewPanel>
  )
  return (
    <div className="call-sheet">
      {!isPhone && (
        <SheetHead title={title} detail={dayText}>
          {!hasPaper && (
            <Button icon={Eye} onClick={() => setIsPreviewOpen(true)}>
              {t('callSheet.preview.open', 'Preview')}
            </Button>
          )}
          {publishButton}
        </SheetHead>
      )}
      {progress !== null && (
        <ProgressBar value={progress} label={t('callSheet.exporting', 'Making the PDF…')} />
      )}
      {isPhone ? (
        <StepView
          sections={sections}
          props={section}
          answer={{ time: schedule.crewCall, place: place?.name ?? '', peopleCount, wrap: schedule.wrap }}
          onPreview={() => setIsPreviewOpen(true)}
          onExport={exportPaper}
          renewal={isOld && !isReadOnly && publishButton}
        >
          {notice}
          {driftNotice && panel}
        </StepView>
      ) : (
        <div className="sheet-columns">
          <SectionNav
            sections={sections}
            marked={marked}
            activeId={activeSection ?? sections[0]?.id}
            onSelect={scrollToSection}
          />
          <div className="sheet-form" ref={form}>
            {!hasPaper && panel}
            {notice}
            {sections.map((part) => (
              <CoEdited key={part.id} id={lockIdOf(sheet.id, part)}>
                <section className="ui-card" data-section-id={part.id} aria-label={part.title}>
                  <h3>{part.title}</h3>
                  <part.Section {...section} />
                </section>
              </CoEdited>
            ))}
          </div>
          {hasPaper && panel}
        </div>
      )}
      <Dialog
        isOpen={isPreviewOpen}
        title={title}
        onClose={() => setIsPreviewOpen(false)}
        actions={
          <>
            {publishButton}
            <Button variant="primary" onClick={exportPaper}>
              {t('callSheet.export', 'Export call sheet')}
            </Button>
          </>
        }
      >
        {paper}
      </Dialog>
      {isPublishing && (
        <PublishDialog
          projectId={project.id}
          sheet={sheet}
          language={language}
          collect={async () => {
            const data = await collect(sheet)
            // Told as soon as the data is collected, before the dialog goes on with it, unlike the
            // export above, which waits for its result.
            tellMissing(data.missing)
            return data
          }}
          facts={facts()}
          editSheet={editSheet}
          people={[...crew.values()]}
          everybody={liveData.crew}
          subject={[project.name, title, dayText].join(', ')}
          nameFile={nameFile}
          onClose={() => setIsPublishing(false)}
        />
      )}
    </div>
  )
}

/** Everybody whom the paper names. */
function namesOn(sheet: CallSheet): string[] {
  // Dates without a snapshot fall away here, since flatMap drops the empty array.
  const snapshots = datesOf(sheet).flatMap((date) => snapshotOf(sheet, date) ?? [])
  // The cast may stand on the sheet itself, in the snapshots or in both, so both are read.
  const cast = [...(sheet.cast ?? []), ...snapshots.flatMap((snapshot) => snapshot.cast ?? [])]
  const names = [
    ...snapshots.flatMap(({ crew }) => crew.map(({ name }) => name)),
    ...cast.flatMap(({ name = '', actor = '' }) => [name, actor]),
  ]
  // Blank names are dropped, as they would otherwise be reported as unprintable. Names are
  // compared untrimmed, so "Ann" and "Ann " would both stay.
  return [...new Set(names.filter((name) => name.trim()))]
}
