/*
 * Edits the cast of a sheet and points out roles that the script has but the cast lacks. The rows
 * shown are the planned cast merged with what somebody wrote on the sheet. A change is applied to
 * the newest sheet and reduced to what has to be stored. Names closed in the notice are remembered
 * for each project, apart from the sheet.
 */
import { useMemo } from 'react'
import { getSceneNumbers, useCharacters, useScenes } from '@/core/preproduction'
import { castOfSheet, castToKeep, datesOf, isLeftBehind } from '@/data/call-sheets'
import { planCastFromScript } from '@/data/preproduction/cast'
import type { SheetCastMember } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { type RowField, RowsEditor } from '../builder/RowsEditor'
import { plannedCast } from './plannedCast'
import type { SectionProps } from './sectionProps'

/** Who is in the script of these days without standing in the cast. Before the days have scenes, the whole script counts. */
function useMissingRoles({ project, sheet, liveData }: SectionProps): string[] {
  const scenes = useScenes(project.id)
  const characters = useCharacters(project.id)
  return useMemo(() => {
    // Planned groups and scenes meet by their number: if the days plan 12 and 14, the scenes that
    // go by 12 and 14 are taken. The set spares repeated looks when a scene is planned twice.
    const groups = datesOf(sheet).flatMap((date) => liveData.dayPlan.getScenesForDate(project, date))
    const numbers = new Set(groups.map(({ sceneNumber }) => sceneNumber))
    const nameOf = getSceneNumbers(project.id)
    const ofDays = scenes.filter((scene) => numbers.has(nameOf(scene)))
    // The fallback also applies when days have numbers that match no scene.
    const { missing, unlinked } = planCastFromScript(ofDays.length ? ofDays : scenes, characters)
    return [...missing, ...unlinked].map(({ name }) => name)
  }, [project, sheet, liveData, scenes, characters])
}

/**
 * One shared array, so the default keeps its identity from render to render.
 */
const noNames: readonly string[] = []

/** Who plays that day, and when they are picked up, made up and on set. */
export function CastSection(props: SectionProps) {
  const { t } = useTranslation()
  const time = { kind: 'time' } as const
  const fields: RowField<SheetCastMember>[] = [
    { name: 'number', label: t('callSheet.cast.number', 'No.') },
    { name: 'name', label: t('callSheet.cast.character', 'Character') },
    { name: 'actor', label: t('callSheet.cast.actor', 'Actor') },
    { name: 'pickupTime', label: t('callSheet.times.pickup', 'Pickup'), ...time },
    { name: 'makeUpTime', label: t('callSheet.cast.makeUp', 'Make-up'), ...time },
    { name: 'onSetTime', label: t('callSheet.cast.onSet', 'On set'), ...time },
    { name: 'notes', label: t('callSheet.notes.title', 'Notes'), isWide: true },
  ]
  const { project, sheet, editSheet } = props
  const planned = plannedCast(props, sheet)
  // Who only speaks from off screen is not needed on set: that is for people to say, once.
  const [notNeeded, setNotNeeded] = usePersistedState(`callSheet.notInCast.${project.id}`, noNames)
  // Names are compared letter by letter, so a role that is spelled differently later shows up
  // again.
  const missing = useMissingRoles(props).filter((name) => !notNeeded.includes(name))
  const characters = useCharacters(project.id)
  // Rows left behind by a character are hidden here, not deleted. The edit below has to carry them
  // along.
  const isShown = (row: SheetCastMember) => !isLeftBehind(row, characters)
  return (
    <>
      {missing.length > 0 && (
        <Notice
          onClose={() => setNotNeeded([...notNeeded, ...missing])}
          actions={
            <ButtonLink to="?tab=preproduction&view=characters">
              {t('callSheet.cast.toCharacters', 'Open characters')}
            </ButtonLink>
          }
        >
          {t('callSheet.cast.missing', 'In the script, not yet in the cast: {names}', {
            names: missing.join(', '),
          })}
        </Notice>
      )}
      <RowsEditor
        isForm
        fields={fields}
        addLabel={t('callSheet.cast.add', 'Add role')}
        rows={castOfSheet(sheet, planned).filter(isShown)}
        isFixed={({ id }) => planned.some((member) => member.id === id)}
        onChange={(change, field) =>
          editSheet(
            (current) => {
              // Worked out again from the current sheet, because the one of this render may be
              // older by the time the edit runs.
              const known = plannedCast(props, current)
              const all = castOfSheet(current, known)
              const hidden = all.filter((row) => !isShown(row))
              // The editor's change sees the visible rows alone, so the hidden ones are put back
              // behind them, or each edit would lose them. With A, hidden B and C, a change to C
              // gives A, C, B. The planned cast goes along so that the rows can be weighed against
              // the plan before they are stored.
              return { ...current, cast: castToKeep([...change(all.filter(isShown)), ...hidden], known) }
            },
            { field: field && `cast:${field}` },
          )
        }
      />
    </>
  )
}
