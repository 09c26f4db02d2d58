import { MapPin, Mic, Plus, TriangleAlert, Users } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { daysForReels, proposedLocation, withoutEmptyCards } from '@/core/data-management'
import { mixerOf, repeatedLabels } from '@/data/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import type { DayCamera, DayCard, ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button, Notice, Tape, TextArea, TextField } from '@/shared/components'
import type { Project } from '@/types'
import { cameraPosition } from './cameraPosition'
import { ReportCameraSection } from './ReportCameraSection'
import { ReportCards } from './ReportCards'
import { ReportCrewSection } from './ReportCrewSection'
import { ReportDayHeader } from './ReportDayHeader'
import { ReportEpisodes } from './ReportEpisodes'
import { ReportFold } from './ReportFold'
import type { ReportPart } from './ReportPaper'
import { ReportSoundSection } from './ReportSoundSection'
import { cardSummary, crewSummary, soundSummary } from './reportSummaries'
import { useReport } from './useReport'

interface ReportFormProps {
  project: Project
  dataProject: DataProject
  day: ShootingDay
  days: readonly ShootingDay[]
  onWrite: (part: ReportPart) => void
}

/** All parts of a report closed to one line each; what is left to write are the notes. */
export function ReportForm({ project, dataProject, day, days, onWrite }: ReportFormProps) {
  const { t, tPlural } = useTranslation()
  const report = useReport({ dataProject, day, days })
  const { values, set, hasFailed } = report.form
  const notes = useRef<HTMLTextAreaElement>(null)
  useEffect(() => {
    // Phones don't focus the notes: the keyboard would cover the report.
    if (matchMedia('(pointer: fine)').matches) notes.current?.focus({ preventScroll: true })
  }, [])

  const { unit, location, crew, soundReport, cameraPackages, soundMixerNameOverride } = values
  const repeated = repeatedLabels(
    daysForReels(days, day).map((other) => (other.id === day.id ? values : other)),
  )
  const proposal = proposedLocation(project, day, location)
  const cardsOf = (cards: readonly DayCard[], onAdd?: () => void) => (
    <ReportCards {...{ cards, repeated, onAdd }} onChange={report.changeCard} onRemove={report.removeCard} />
  )
  const nameOf = ({ letter, name }: DayCamera) => name || t('ui.tape.camera', '{letter} Cam', { letter })
  return (
    <div className="report-form">
      <ReportDayHeader day={withoutEmptyCards({ ...day, ...values })} />
      {hasFailed && (
        <Notice tone="error">
          {t('dailyReport.notSaved', 'The last change was not saved. Try it again.')}
        </Notice>
      )}
      <div className="ui-card">
        <ReportFold
          mark={<MapPin />}
          title={t('dailyReport.header.title', 'Day')}
          summary={[
            location,
            unit,
            proposal && t('dailyReport.header.proposal', 'Proposed: {place}', { place: proposal }),
          ]
            .filter(Boolean)
            .join(', ')}
          onFocus={() => onWrite('day')}
        >
          <TextField
            label={t('dailyReport.header.unit', 'Unit')}
            placeholder={t('dailyReport.header.unitPlaceholder', 'Main Unit')}
            value={unit}
            onChange={(text) => set({ unit: text })}
          />
          <TextField
            label={t('dailyReport.header.location', 'Location')}
            value={location}
            onChange={(text) => set({ location: text })}
          />
          {proposal && (
            <Button data-edits className="wide" icon={MapPin} onClick={() => set({ location: proposal })}>
              <span className="clip">
                {t('dailyReport.header.useLocation', 'Use {place}', { place: proposal })}
              </span>
            </Button>
          )}
          <ReportEpisodes projectId={project.id} day={day} />
        </ReportFold>
        <ReportFold
          mark={<Users />}
          title={t('dailyReport.crew.title', 'Crew')}
          summary={crewSummary(t, crew, mixerOf(values, dataProject))}
          onFocus={() => onWrite('crew')}
        >
          <ReportCrewSection
            crew={crew}
            soundMixer={soundMixerNameOverride}
            usualMixer={dataProject.soundMixerName ?? ''}
            names={[...new Set((project.crew ?? []).flatMap(({ name }) => name?.trim() || []))]}
            onCrew={(people) => set({ crew: people })}
            onSoundMixer={(name) => set({ soundMixerNameOverride: name })}
          />
        </ReportFold>
        {cameraPackages.map((camera) => (
          <ReportFold
            key={camera.id}
            mark={<Tape camera={cameraPosition(camera.letter)} letter={camera.letter} />}
            title={nameOf(camera)}
            summary={cardSummary(t, report.cardsOf(camera))}
            onFocus={() => onWrite(`camera ${camera.letter}`)}
          >
            {cardsOf(report.cardsOf(camera), () => report.addCard(camera))}
            <ReportCameraSection
              camera={camera}
              cameras={cameraPackages}
              onLetter={(letter) => report.changeLetter(camera, letter)}
              onChange={report.changeCamera}
            />
            <Button data-edits className="whole" onClick={() => report.removeCamera(camera)}>
              {t('dailyReport.camera.remove', 'Remove camera')}
            </Button>
          </ReportFold>
        ))}
        {report.strayCards.length > 0 && (
          <ReportFold
            mark={<TriangleAlert className="is-warning" />}
            title={t('dailyReport.stray.title', 'Cards without a camera')}
            summary={cardSummary(t, report.strayCards)}
            onFocus={() => {}}
          >
            <p className="wide secondary">
              {t('dailyReport.stray.text', 'Add their camera, or the report leaves them out.')}
            </p>
            {cardsOf(report.strayCards)}
          </ReportFold>
        )}
        <ReportFold
          mark={<Mic />}
          title={t('dailyReport.sound', 'Sound')}
          summary={soundSummary(tPlural, report.soundCards, soundReport)}
          onFocus={() => onWrite('sound')}
        >
          {cardsOf(report.soundCards, () => report.addCard())}
          <ReportSoundSection report={soundReport} onChange={(next) => set({ soundReport: next })} />
        </ReportFold>
        <div className="report-notes">
          <TextArea
            ref={notes}
            label={t('dailyReport.notes', 'Notes')}
            rows={4}
            value={values.notes}
            onFocus={() => onWrite('notes')}
            onChange={(text) => set({ notes: text })}
          />
        </div>
      </div>
      <AddCamera
        letters={[
          ...new Set([
            ...report.strayCards.flatMap(({ cameraLetter }) => cameraLetter ?? []),
            report.nextLetter ?? '',
          ]),
        ].filter(Boolean)}
        onAdd={report.addCamera}
      />
    </div>
  )
}

function AddCamera({ letters, onAdd }: { letters: readonly string[]; onAdd: (letter: string) => void }) {
  const { t } = useTranslation()
  const [letter] = letters
  if (!letter) return null
  return (
    <Button data-edits icon={Plus} onClick={() => onAdd(letter.toUpperCase())}>
      {t('dailyReport.camera.add', 'Add camera {letter}', { letter: letter.toUpperCase() })}
    </Button>
  )
}
