import { Copy, HardDriveDownload, Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { copyCallSheet, datesOf, departmentLabel, newCallSheet, nextSheetDate } from '@/data/call-sheets'
import type { CallSheetTemplate } from '@/data/records/preference-sections/callSheetTemplates'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { AnchoredMenu, Button, EmptyState } from '@/shared/components'
import { TabPage } from '@/shared/components/projects/TabPage'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { Project } from '@/types'
import { BriefList } from '../brief/BriefList'
import { useLiveSheetData } from '../useLiveSheetData'
import type { useSheets } from '../useSheets'
import { SheetRow } from './SheetRow'
import { useSheetTemplates } from './useSheetTemplates'
import { useShootDayNow } from './useShootDayNow'
import './SheetList.css'

interface SheetListProps {
  project: Project
  sheets: ReturnType<typeof useSheets>
  onOpen: (id: string) => void
  onOpenBrief: (id: string) => void
  /** Takes over somebody else's call sheet. */
  onImport: () => void
  /** What waits to be looked at. */
  banner: ReactNode
}

const dayOf = (sheet: CallSheet) => datesOf(sheet)[0] ?? ''

/** All sheets of a project: what comes stands above what is over. */
export function SheetList({ project, sheets, onOpen, onOpenBrief, onImport, banner }: SheetListProps) {
  const { t, locale } = useTranslation()
  const today = useToday()
  const shootDay = useShootDayNow(project.id)
  const liveData = useLiveSheetData(project)
  const [menu, setMenu] = useState<{ id: string; button: Element } | null>(null)
  const all = (project.callSheets ?? []).toSorted((a, b) => (dayOf(a) < dayOf(b) ? -1 : 1))
  const isOver = (sheet: CallSheet) => Boolean(dayOf(sheet)) && (datesOf(sheet).at(-1) ?? '') < shootDay
  const groups = [
    { key: 'coming', title: '', rows: all.filter((sheet) => !isOver(sheet)) },
    { key: 'over', title: t('callSheet.list.over', 'Shot'), rows: all.filter(isOver).toReversed() },
  ].filter(({ rows }) => rows.length)
  const briefs = project.shootDayBriefs ?? []
  const chosen = all.find(({ id }) => id === menu?.id)

  const add = (template?: CallSheetTemplate) => {
    const date = nextSheetDate(project, today)
    const sheet = newCallSheet(project, date, {
      language: locale,
      titleOf: (number) => t('callSheet.numbered', 'Call Sheet {number}', { number }),
      departmentLabelOf: (department) => departmentLabel(department, t),
      makeUpLabel: t('callSheet.cast.makeUp', 'Make-up'),
      plannedCast: liveData.dayPlan.getRequiredCastForDate(project, date),
      hasScenes: liveData.dayPlan.getScenesForDate(project, date).length > 0,
      template,
    })
    sheets.add(sheet)
    onOpen(sheet.id)
  }
  const templates = useSheetTemplates(add)
  const isPhone = useMediaQuery('(max-width: 767px)')
  const importLabel = t('callSheets.brief.import.button', 'Import external sheet')
  const addLabel = t('callSheet.list.add', 'New call sheet')
  usePageAction('next', all.length ? { label: addLabel, icon: Plus, edits: true, run: () => add() } : null)
  return (
    <TabPage
      title={t('callSheet.tab', 'Call Sheets')}
      actions={
        !isPhone && (
          <Button data-edits icon={HardDriveDownload} onClick={onImport}>
            {importLabel}
          </Button>
        )
      }
      more={
        isPhone || templates.entries.length
          ? [
              isPhone && { label: importLabel, icon: HardDriveDownload, edits: true, onSelect: onImport },
              ...templates.entries,
            ]
          : undefined
      }
    >
      {banner}
      {briefs.length > 0 && <BriefList briefs={briefs} today={shootDay} onOpen={onOpenBrief} />}
      {all.length === 0 ? (
        <EmptyState
          illustration="list"
          title={t('callSheet.list.empty', 'No call sheet yet')}
          description={t(
            'callSheet.list.emptyText',
            'The next shooting day is filled in from the schedule, the crew and the places.',
          )}
          action={{ label: addLabel, icon: Plus, edits: true, onClick: () => add() }}
        />
      ) : (
        <div className="ui-card sheet-list">
          {groups.map(({ key, title, rows }) => (
            <section key={key} aria-label={title || t('callSheet.list.coming', 'Coming')}>
              {title && <h3 className="muted">{title}</h3>}
              <ul>
                {rows.map((sheet) => (
                  <SheetRow
                    key={sheet.id}
                    project={project}
                    sheet={sheet}
                    live={key === 'coming' ? liveData : undefined}
                    onOpen={() => onOpen(sheet.id)}
                    onMenu={(button) => setMenu({ id: sheet.id, button })}
                  />
                ))}
              </ul>
            </section>
          ))}
        </div>
      )}
      <AnchoredMenu
        anchor={menu?.button ?? null}
        align="end"
        onClose={() => setMenu(null)}
        items={
          chosen
            ? [
                {
                  label: t('callSheet.list.duplicate', 'Duplicate'),
                  icon: Copy,
                  onSelect: () =>
                    sheets.add(
                      copyCallSheet(
                        chosen,
                        t('callSheet.list.copyOf', '{title}, copy', { title: chosen.title ?? '' }),
                      ),
                    ),
                },
                templates.entryOf(chosen),
                {
                  label: t('callSheet.list.delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  asksFirst: true,
                  // A published sheet stays: without it nobody could close its link any more.
                  disabledReason: chosen.published
                    ? t('callSheet.list.isOpen', 'Open it and take it down first.')
                    : undefined,
                  onSelect: () => sheets.remove(chosen),
                },
              ]
            : []
        }
      />
      {templates.dialog}
    </TabPage>
  )
}
