/*
 * Shows the scenes the schedule already holds for the dates of the sheet, then lets the user add
 * scenes and background by hand. The planned ones are computed on each render from the day plan
 * and are read-only here; the rows below are stored on the sheet under scenes and extras. To
 * change a planned scene, the user follows the link to the schedule.
 */
import { Link } from 'react-router'
import { datesOf, type SceneGroup } from '@/data/call-sheets'
import type { SheetExtras, SheetScene } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import { rowsOf, type SectionProps } from './sectionProps'
import './ScenesSection.css'

/** What the schedule brings to the paper by itself. Whoever doesn't see it here writes it a second time. */
function PlannedScenes({ scenes }: { scenes: readonly SceneGroup[] }) {
  // Scenes grouped under the number "unassigned" show a dash, since that word is a marker and no
  // scene number. The link consists of a query alone, so it stays on the current path and swaps
  // the tab and view.
  const { t } = useTranslation()
  return (
    <>
      <ul className="sheet-planned">
        {scenes.map(({ sceneNumber, heading, castNames = [] }) => (
          <li key={sceneNumber}>
            <b>{sceneNumber === 'unassigned' ? '—' : sceneNumber}</b>
            <span className="grow">{heading}</span>
            <span className="muted">{castNames.join(', ')}</span>
          </li>
        ))}
      </ul>
      <p className="muted">
        {t('callSheet.scenes.planned', 'They come from the schedule. Add only what is missing there.')}{' '}
        <Link to="?tab=preproduction&view=schedule" className="ui-button link">
          {t('callSheet.scenes.toSchedule', 'Open schedule')}
        </Link>
      </p>
    </>
  )
}

/** The scenes of the day in their order. The paper counts their times from the crew call. */
export function ScenesSection(props: SectionProps) {
  const { t } = useTranslation()
  // Shots and minutes are of the kind number, while place and cast are plain text without
  // suggestions. The heading is marked wide because it holds the longest text of the form. These
  // rows are shown as forms, unlike the background below.
  const scenes: RowField<SheetScene>[] = [
    { name: 'sceneNumber', label: t('callSheet.scenes.number', 'No.') },
    { name: 'heading', label: t('callSheet.scenes.heading', 'Scene'), isWide: true },
    { name: 'shots', label: t('callSheet.scenes.shots', 'Shots'), kind: 'number' },
    { name: 'minutes', label: t('callSheet.scenes.minutes', 'Minutes'), kind: 'number' },
    { name: 'location', label: t('callSheet.scenes.location', 'Place') },
    { name: 'cast', label: t('callSheet.scenes.cast', 'Cast') },
  ]
  // Four short columns fit on one line, so this editor does without isForm. Count and call time
  // have fixed widths, which leaves the room to description and notes.
  const extras: RowField<SheetExtras>[] = [
    { name: 'description', label: t('callSheet.extras.description', 'Description') },
    { name: 'count', label: t('callSheet.extras.count', 'Count'), kind: 'number', width: '62px' },
    { name: 'callTime', label: t('callSheet.times.call', 'Call'), kind: 'time', width: '76px' },
    { name: 'notes', label: t('callSheet.notes.title', 'Notes') },
  ]
  const { project, sheet, liveData } = props
  // A sheet can cover several dates, and their scenes are joined in the order datesOf returns
  // them. Two dates with three and two scenes give one list of five. When the list is empty, the
  // whole block with its link is left out.
  const planned = datesOf(sheet).flatMap((date) => liveData.dayPlan.getScenesForDate(project, date))
  return (
    <>
      {planned.length > 0 && <PlannedScenes scenes={planned} />}
      <RowsEditor
        isForm
        fields={scenes}
        addLabel={t('callSheet.scenes.add', 'Add scene')}
        {...rowsOf(props, 'scenes')}
      />
      <h4>{t('callSheet.extras.title', 'Background')}</h4>
      <RowsEditor
        fields={extras}
        addLabel={t('callSheet.extras.add', 'Add background')}
        {...rowsOf(props, 'extras')}
      />
    </>
  )
}
