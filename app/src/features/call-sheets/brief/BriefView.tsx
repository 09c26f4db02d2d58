/*
 * Puts the whole page of one brief together and prepares what leaves it as a document. The clock
 * gives the phase of the day, the places give map points, and the points give forecasts, from
 * which the warnings are merged. Those results feed the cards on the page and also one paper
 * object, which both the PDF export and the dialog for sending use. Screen and paper thus show the
 * same warnings. Editing and deleting are left to the caller.
 */
import { Pencil, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { computeShootDayPhase, mapQueryOf, mergeShootDayWarnings } from '@/data/day-briefs'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { forecastText } from '@/data/weather'
import { useTranslation } from '@/i18n'
import { Button, IconButton, ProgressBar } from '@/shared/components'
import { useTopLine } from '@/shared/contexts/topLine'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useNow } from '@/shared/hooks/ui/useNow'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import type { Project } from '@/types'
import { SheetHead } from '../builder/SheetHead'
import { BriefDrives } from './BriefDrives'
import { BriefPlaces } from './BriefPlaces'
import { BriefContacts, BriefTimeline } from './BriefTimeline'
import { BriefWarningsStrip } from './BriefWarningsStrip'
import { NextStop } from './NextStop'
import { SendBriefDialog } from './SendBriefDialog'
import { useBriefPoints, useBriefWeather } from './useBriefWeather'
import './BriefView.css'

interface BriefViewProps {
  project: Project
  brief: ShootDayBrief
  onEdit: () => void
  onRemove: () => void
}

/** The day at a glance: what to think of, where to be now, and how to get there. */
export function BriefView({ project, brief, onEdit, onRemove }: BriefViewProps) {
  const { t, locale } = useTranslation()
  // The dialog is mounted only while this is true, so each opening starts with a new message and a
  // new choice of recipients.
  const [isSending, setIsSending] = useState(false)
  // Worked out in each drawing from the brief itself, which keeps its rows identical to those in
  // brief.timeline, as the timeline compares them by identity.
  const nowState = computeShootDayPhase(brief, new Date(useNow()))
  // The order of these calls matters: the weather needs the points and the error of looking them
  // up, and the warnings need the forecasts.
  const { data: points, error } = useBriefPoints(brief)
  const { forecasts, note } = useBriefWeather(brief, points, error)
  const warnings = mergeShootDayWarnings(brief, forecasts)
  const dayText = formatPeriodInWords(brief.date, brief.date, locale)
  const title = brief.title || t('callSheets.brief.one', 'Day brief')
  // Empty or undefined without a crew call, which the filters below drop together with its
  // separator. With "07:00" the English text is "Call 07:00", and it comes first in the top line.
  const call = brief.crewCall && t('callSheets.brief.call', 'Call {time}', { time: brief.crewCall })
  // Phones show no more of the brief's head, and cut a long line at its end: nobody may take tomorrow's call for today's.
  useTopLine({
    title,
    subtitle: [call, dayText, title].filter(Boolean).join(', '),
    parent: '?tab=call-sheets',
  })

  // A new object in each drawing, so nothing that receives it may use it as a dependency without
  // running again every time.
  const paper = {
    project: project.name,
    brief,
    warnings,
    weather: Object.fromEntries(
      brief.locations.map((location) => {
        const day = forecasts[mapQueryOf(location)]
        // The paper finds its weather by the id of the place, while forecasts are keyed by map
        // query. A place without a forecast gets an empty text, so every id has an entry.
        return [location.id, day ? forecastText(day, t) : '']
      }),
    ),
  }
  const fileName = paperFileName(project, title, brief.date)
  const { progress } = usePageExport({
    paper: {
      label: t('callSheets.brief.export', 'Export day brief'),
      // Reads paper from the drawing that registered it, which ties the exported warnings and
      // weather to what was on screen then.
      make: (exportPdf) => exportPdf('dayBrief', paper, fileName),
    },
  })
  // The indoor flag below asks for the number of places first, because every() is true for an
  // empty list and a brief without places would count as an indoor day.
  return (
    <div className="day-brief">
      <SheetHead title={title} detail={[dayText, call].filter(Boolean).join(' · ')}>
        <IconButton
          data-edits
          icon={Trash2}
          label={t('callSheets.brief.remove', 'Delete day brief')}
          onClick={onRemove}
        />
        <Button data-edits icon={Pencil} onClick={onEdit}>
          {t('callSheets.brief.edit', 'Edit')}
        </Button>
        <Button icon={Send} onClick={() => setIsSending(true)}>
          {t('callSheets.brief.send', 'Send')}
        </Button>
      </SheetHead>
      {progress !== null && (
        <ProgressBar value={progress} label={t('callSheet.exporting', 'Making the PDF…')} />
      )}
      <div className="brief-body">
        <BriefWarningsStrip
          t={t}
          warnings={warnings}
          customInfos={brief.customInfos}
          indoorOnly={brief.locations.length > 0 && brief.locations.every(({ indoor }) => indoor)}
        />
        <NextStop nowState={nowState} points={points} />
        <div className="brief-columns">
          <div>
            <BriefTimeline t={t} timeline={brief.timeline} nowState={nowState} />
            <BriefContacts t={t} contacts={brief.contacts} />
          </div>
          <div>
            <BriefPlaces brief={brief} forecasts={forecasts} note={note} />
            <BriefDrives brief={brief} points={points} />
          </div>
        </div>
      </div>
      {isSending && (
        <SendBriefDialog
          project={project}
          paper={paper}
          dayText={dayText}
          fileName={fileName}
          onClose={() => setIsSending(false)}
        />
      )}
    </div>
  )
}
