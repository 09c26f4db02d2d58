/*
 * Shows a live preview of a preproduction paper beside its options, and exports the same paper as
 * a PDF. The options that are kept, the chosen document and the chosen part merge into one choice,
 * which collectShotPaper turns into data for both preview and export. Document and part are
 * checked against what the project offers at each render, so a choice that has gone falls back
 * instead of printing nothing. Layout, ink and switches persist between openings, while document
 * and part begin anew.
 */
import { FileDown } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useEpisodes, useFloorPlans, useScenes, useShots } from '@/core/preproduction'
import { usePreference } from '@/core/state'
import { type ShotPaperKind, shotPaperKinds } from '@/data/pdf/shotlist/shotPaper'
import { isBrokenDown, sceneNumbers } from '@/data/preproduction'
import { listShootingDays } from '@/data/projects'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Dialog, PdfPages, ProgressBar, Segmented, Select, ToggleSwitch } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { useMissingPictures } from '@/shared/hooks/documents/useMissingPictures'
import { usePaperPreview } from '@/shared/hooks/documents/usePaperPreview'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { formatDate } from '@/shared/utils/dates'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import type { Project } from '@/types'
import { useActiveEpisode, useActiveSceneId, useShownScenes } from '../shell/useView'
import { collectShotPaper, type PaperChoice } from './collectShotPaper'
import './ExportPapersDialog.css'

function kindLabel(t: Translate, kind: ShotPaperKind): string {
  switch (kind) {
    case 'script':
      return t('preproduction.paper.script', 'Script')
    case 'breakdown':
      return t('preproduction.paper.breakdown', 'Breakdown')
    case 'schedule':
      return t('preproduction.paper.schedule', 'Shooting schedule')
    case 'floorplan_shotlist':
      return t('preproduction.paper.plansAndShots', 'Floor plans with shot list')
    case 'floorplan_only':
      return t('preproduction.paper.plans', 'Floor plans')
    default:
      return t('preproduction.paper.shots', 'Shot list')
  }
}

/**
 * The parts are strings that collectShotPaper splits at the space: this word, "scene" with an id,
 * or "day" with a number. Change both sides together.
 */
const everything = 'all'
/**
 * These names are also the keys of the switches below, and what is stored until somebody flips
 * one.
 */
const usualShows = { frames: true, camera: true, cast: true, times: true, notes: false, text: false }

interface ExportPapersDialogProps {
  project: Project
  /** The paper that belongs to the open view. */
  kind: ShotPaperKind
  onClose: () => void
}

/** The papers of preproduction as they will be printed, with what they show. */
export default function ExportPapersDialog({ project, kind: openKind, onClose }: ExportPapersDialogProps) {
  const { t, locale } = useTranslation()
  const scenes = useScenes(project.id)
  const shots = useShots(project.id)
  const plans = useFloorPlans(project.id)
  const episodes = useEpisodes(project.id)
  const [episode] = useActiveEpisode(project.id)
  const [sceneId] = useActiveSceneId()
  const cameraColors = usePreference<unknown>('cameraColors', undefined)
  const [stored, setStored] = usePersistedState('preproduction.paper', {
    isLandscape: false,
    isLowInk: false,
    shows: usualShows,
  })
  // The open view only sets the first value. A later change of the prop doesn't alter it while the
  // dialog stays mounted.
  const [chosenKind, setKind] = useState(openKind)
  const [chosenPart, setPart] = useState(everything)
  const { deviceCatalog } = useDeviceContext()
  const { progress, exportPdf, cancel } = useDocumentExport()
  const tellMissing = useMissingPictures()
  const days = listShootingDays(project)
  // Offers the whole, then the scene that is open, if there is one, then each day that has shots.
  // The Set joins shots of the same day, and `|| []` drops those without a day. Days count from 1,
  // so day 3 takes its date from days[2].
  const parts = [
    { value: everything, label: t('preproduction.scenes.all', 'All scenes') },
    ...scenes
      .filter(({ id }) => id === sceneId)
      .map((scene) => ({
        value: `scene ${scene.id}`,
        label: `${sceneNumbers(scenes, episodes)(scene)} ${scene.heading}`,
      })),
    ...[...new Set(shots.flatMap(({ shoot_day }) => shoot_day || []))]
      .sort((a, b) => a - b)
      .map((day) => ({
        value: `day ${day}`,
        label: t('preproduction.shot.dayName', 'Day {number}', { number: day }),
        detail: formatDate(days[day - 1]),
      })),
  ]
  const hasBreakdown = useShownScenes(project.id).some(isBrokenDown)
  // A breakdown needs a scene that is broken down, and both floor plan papers need a plan. The
  // other kinds are offered even in an empty project.
  const kinds = shotPaperKinds.filter((kind) => {
    if (kind === 'breakdown') return hasBreakdown
    return !kind.startsWith('floorplan') || plans.length > 0
  })
  // If the last floor plan is deleted while its paper is chosen, that kind leaves the list and the
  // shot list takes over. The state keeps the old choice, so it returns when a plan does.
  const kind = kinds.find((other) => other === chosenKind) ?? 'shotlist'
  // Likewise a day whose last shot has moved away gives way to all scenes.
  const part = parts.some(({ value }) => value === chosenPart) ? chosenPart : everything
  const choice: PaperChoice = useMemo(() => ({ ...stored, kind, part }), [stored, kind, part])
  // Reads scenes, shots and plans from the app's state by itself; only what that can't tell it is
  // handed over here.
  const collect = () => collectShotPaper(choice, { project, episode, t, locale, cameraColors, deviceCatalog })
  // collect is a new function at each render and takes no scenes, shots or plans as arguments.
  // This list names them instead, and keeps its identity until one of them or the choice changes.
  const content = useMemo(
    () => [choice, project, scenes, shots, plans, episodes, episode],
    [choice, project, scenes, shots, plans, episodes, episode],
  )
  const { pdfDocument, hasFailed } = usePaperPreview('shotList', content, locale, collect)
  // Progress is null while nothing is exported. A progress of 0 is already busy, so a test for
  // truth wouldn't do.
  const isBusy = progress !== null
  // The last switch shares one stored value but has two meanings: on a schedule it is about each
  // shot, elsewhere about the script's text.
  const switches: [keyof typeof usualShows, string][] = [
    ['frames', t('preproduction.frames.title', 'Storyboard')],
    ['camera', t('preproduction.columns.camera', 'Camera and lens')],
    ['cast', t('preproduction.shot.cast', 'Cast')],
    ['times', t('preproduction.paper.times', 'Times')],
    ['notes', t('preproduction.shot.notes', 'Notes')],
    [
      'text',
      kind === 'schedule'
        ? t('preproduction.paper.eachShot', 'Each shot')
        : t('preproduction.paper.text', 'Text of the script'),
    ],
  ]
  // A schedule has two switches, the two papers with shot lists have all six, and script,
  // breakdown and bare floor plans have none. Hidden switches keep their stored values.
  const hasSwitch = (name: keyof typeof usualShows) =>
    kind === 'schedule'
      ? name === 'cast' || name === 'text'
      : kind === 'shotlist' || kind === 'floorplan_shotlist'
  return (
    <Dialog
      isOpen
      width={1040}
      className="papers-dialog"
      title={t('preproduction.paper.title', 'Export preproduction')}
      onClose={onClose}
      onSubmit={() => {
        // Collects afresh instead of taking the preview's data, so exporting doesn't depend on a
        // finished preview. The file's name joins the kind and the mark, such as "Shot list Day
        // 1", without a gap when the mark is empty. Missing pictures are told only once a file was
        // made.
        void collect().then(async (data) => {
          const name = [kindLabel(t, kind), data.mark].filter(Boolean).join(' ')
          const isMade = await exportPdf('shotList', data, paperFileName(project, name))
          if (isMade) tellMissing(data.missing)
        })
      }}
      summary={
        isBusy && <ProgressBar value={progress} label={t('preproduction.paper.making', 'Making the PDF')} />
      }
      actions={
        <>
          <Button onClick={() => (isBusy ? cancel() : onClose())}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" icon={FileDown} busy={isBusy}>
            {t('preproduction.paper.export', 'Export PDF')}
          </Button>
        </>
      }
    >
      <div className="papers">
        <section
          className="pages"
          aria-label={t('preproduction.paper.preview', 'Preview')}
          aria-busy={!pdfDocument && !hasFailed}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
          tabIndex={0}
        >
          {hasFailed && (
            <p className="muted">
              {t('preproduction.paper.noPreview', 'The preview was not made. Exporting may still work.')}
            </p>
          )}
          {pdfDocument ? <PdfPages pdfDocument={pdfDocument} /> : !hasFailed && <Spinner />}
        </section>
        <div className="options">
          <Select
            label={t('preproduction.paper.document', 'Document')}
            value={kind}
            onChange={setKind}
            options={kinds.map((value) => ({ value, label: kindLabel(t, value) }))}
          />
          <Select
            label={t('preproduction.scenes.title', 'Scenes')}
            value={part}
            onChange={setPart}
            options={parts}
          />
          <Segmented
            label={t('preproduction.paper.layout', 'Layout')}
            value={stored.isLandscape ? 'landscape' : 'portrait'}
            onChange={(value) => setStored({ ...stored, isLandscape: value === 'landscape' })}
            segments={[
              { value: 'portrait', label: t('preproduction.paper.portrait', 'Portrait') },
              { value: 'landscape', label: t('preproduction.paper.landscape', 'Landscape') },
            ]}
          />
          {switches
            .filter(([name]) => hasSwitch(name))
            .map(([name, label]) => (
              <ToggleSwitch
                key={name}
                label={label}
                checked={stored.shows[name]}
                onChange={() =>
                  setStored({ ...stored, shows: { ...stored.shows, [name]: !stored.shows[name] } })
                }
              />
            ))}
          <ToggleSwitch
            label={t('preproduction.paper.lowInk', 'Low ink')}
            checked={stored.isLowInk}
            onChange={() => setStored({ ...stored, isLowInk: !stored.isLowInk })}
          />
        </div>
      </div>
    </Dialog>
  )
}
