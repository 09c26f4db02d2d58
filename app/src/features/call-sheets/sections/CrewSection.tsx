/*
 * Lists the crew of one day of the sheet by department and offers what can be done with each
 * person. Those who work are read from the day's snapshot, those who are off from the project. All
 * rows share one menu and one dialog, for which the section keeps an id instead of a copy of the
 * person. Status, times and people are changed through a hook bound to the chosen day, key
 * contacts directly on the sheet.
 */
import { Pencil, Phone, PhoneOff, UserMinus, UserPlus } from 'lucide-react'
import { useCallback, useState } from 'react'
import {
  crewByDepartment,
  datesOf,
  departmentLabel,
  effectiveSchedule,
  keyContactsOf,
  snapshotOf,
  withEarlyCalls,
} from '@/data/call-sheets'
import { crewStatusOn, isWorking } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { AnchoredMenu, Button, Select } from '@/shared/components'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { CrewRow, OffRow } from './CrewRow'
import { PersonDialog } from './PersonDialog'
import type { SectionProps } from './sectionProps'
import { useCrewOfSheet } from './useCrewOfSheet'
import './CrewSection.css'

/** Who works that day, by department; those who are off stand below, to get them back. */
export function CrewSection(props: SectionProps) {
  const { t, locale } = useTranslation()
  const { project, sheet, editSheet, liveData } = props
  const dates = datesOf(sheet)
  const [chosenDay, setChosenDay] = useState('')
  // A chosen day that has been taken off the sheet no longer counts, and the first day steps in.
  // Without any day this is an empty string.
  const date = dates.includes(chosenDay) ? chosenDay : (dates[0] ?? '')
  const crew = useCrewOfSheet(props, date)
  // The row is looked up by this id on every render, so the menu shows its present state. If the
  // person disappears meanwhile, no items are left.
  const [menu, setMenu] = useState<{ id: string; button: Element } | null>(null)
  // An id edits that person, "new" opens an empty dialog, null closes it.
  const [edited, setEdited] = useState<string | 'new' | null>(null)
  // Keeps its identity between renders, since the setter it uses never changes.
  const openMenu = useCallback((id: string, button: Element) => setMenu({ id, button }), [])

  const rows = snapshotOf(sheet, date)?.crew ?? []
  // Used for the groups alone. Own times and the usual schedule are read from the sheet as it is
  // stored.
  const called = withEarlyCalls(sheet, project, date, liveData.dayPlan)
  const away = (project.crew ?? []).filter((member) => !isWorking(crewStatusOn(project, member, date)))
  // The contacts that hold at present. The phone mark in the rows and the words in the menu both
  // follow from them.
  const keyIds = keyContactsOf(sheet, rows).map(({ id }) => id)
  const chosen = rows.find(({ id }) => id === menu?.id)
  const isKey = Boolean(chosen && keyIds.includes(chosen.id))
  // Looked up in the live crew, so an id that is no longer there finds nobody and the dialog isn't
  // shown.
  const person = liveData.crew.find(({ id }) => id === edited)
  // The picker for the day appears from two days on. In the dialog below, a new person can be a
  // guest if the project has a crew at all, and a sheet that says nothing about guests counts as
  // allowing them.
  return (
    <>
      {dates.length > 1 && (
        <Select
          label={t('callSheet.crew.day', 'Day')}
          value={date}
          onChange={setChosenDay}
          options={dates.map((day) => ({ value: day, label: formatPeriodInWords(day, day, locale) }))}
        />
      )}
      <div className="sheet-crew">
        {crewByDepartment(called, rows).map(({ department, people }) => (
          <section key={department}>
            <h4>{departmentLabel(department, t)}</h4>
            <ul>
              {people.map((member) => (
                <CrewRow
                  key={member.id}
                  member={member}
                  usual={effectiveSchedule(sheet, date)}
                  own={sheet.overrides?.crew?.[member.id]}
                  isKey={keyIds.includes(member.id)}
                  onStatus={crew.setStatus}
                  onCall={crew.setCall}
                  onMenu={openMenu}
                />
              ))}
            </ul>
          </section>
        ))}
        {away.length > 0 && (
          <section>
            <h4>{t('callSheet.crew.away', 'Not there that day')}</h4>
            <ul>
              {away.map((member) => (
                <OffRow
                  key={member.id}
                  member={member}
                  status={crewStatusOn(project, member, date)}
                  onStatus={crew.setStatus}
                />
              ))}
            </ul>
          </section>
        )}
      </div>
      <Button data-edits variant="quiet" icon={UserPlus} onClick={() => setEdited('new')}>
        {t('callSheet.crew.add', 'Add person')}
      </Button>
      <AnchoredMenu
        anchor={menu?.button ?? null}
        align="end"
        onClose={() => setMenu(null)}
        items={
          chosen
            ? [
                // Whoever has left the project since stands on the sheet alone.
                liveData.crew.some(({ id }) => id === chosen.id) && {
                  label: t('callSheet.crew.edit', 'Edit person'),
                  icon: Pencil,
                  onSelect: () => setEdited(chosen.id),
                },
                {
                  label: isKey
                    ? t('callSheet.crew.noKey', 'No key contact')
                    : t('callSheet.crew.key', 'Key contact on page one'),
                  icon: isKey ? PhoneOff : Phone,
                  // Writes the full list, starting from the contacts that hold now. With a and b
                  // as contacts, taking b off stores a alone, and adding c stores a, b, c.
                  onSelect: () =>
                    editSheet((current) => ({
                      ...current,
                      keyContactIds: isKey ? keyIds.filter((id) => id !== chosen.id) : [...keyIds, chosen.id],
                    })),
                },
                chosen.isTemporary && {
                  label: t('callSheet.crew.cancel', 'Take off this day'),
                  icon: UserMinus,
                  // Offered for temporary people alone. The others are taken off a day by their
                  // status.
                  onSelect: () => crew.cancelDay(chosen.id),
                },
              ]
            : []
        }
      />
      {(edited === 'new' || person) && (
        <PersonDialog
          person={person}
          isGuest={Boolean(project.crew?.length) && (sheet._addsGuests ?? true)}
          onSave={(fields, isOnlyToday) => {
            // Without a person the dialog was opened for a new one. Whether somebody is there for
            // that day alone matters just when adding.
            if (person) crew.editPerson(person.id, fields)
            else crew.addPerson(fields, isOnlyToday)
          }}
          onClose={() => setEdited(null)}
        />
      )}
    </>
  )
}
