import { X } from 'lucide-react'
import { useState } from 'react'
import { updateShootingDay } from '@/core/data-management'
import { offloadLimits } from '@/data/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import type { DayEpisode, ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Field, TypeaheadInput } from '@/shared/components'
import { generateId } from '@/shared/utils/generateId'
import { rankMatches } from '@/shared/utils/searchUtils'
import { useEpisodesForShootingDay } from './episodes'

/** The episodes that were shot: those of the project, and any other that is typed. */
export function EpisodesField({ dataProject, day }: { dataProject: DataProject; day: ShootingDay }) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  const { available, selected } = useEpisodesForShootingDay({
    dashboardProjectId: dataProject.dashboardProjectId,
    selectedEpisodes: day.episodes,
  })
  const isChosen = ({ name }: DayEpisode) => selected.some((episode) => episode.name === name)
  const set = (episodes: DayEpisode[]) => updateShootingDay(day.id, { episodes })
  const add = (episode: DayEpisode) => {
    setTyped('')
    if (episode.name && !isChosen(episode)) set([...selected, episode])
  }
  const free = available.filter((episode) => !isChosen(episode))
  return (
    <Field label={t('dataManagement.day.episodes', 'Episodes')}>
      {(control) => (
        <div className="day-episodes">
          {selected.map((episode) => (
            <span key={episode.id} className="day-chip">
              <span className="clip">{episode.name}</span>
              <button
                type="button"
                className="is-remove"
                aria-label={t('dataManagement.day.removeEpisode', 'Remove {name}', { name: episode.name })}
                onClick={() => set(selected.filter(({ id }) => id !== episode.id))}
              >
                <X />
              </button>
            </span>
          ))}
          <TypeaheadInput
            {...control}
            className="grow"
            value={typed}
            maxLength={offloadLimits.episodeName}
            placeholder={selected.length ? '' : t('dataManagement.day.noEpisode', 'None')}
            suggestions={typed ? rankMatches(free, typed, ({ name }) => [name]) : free}
            onChange={setTyped}
            onSelect={add}
            onSubmit={(name) => add({ id: generateId(), name: name.trim() })}
          />
        </div>
      )}
    </Field>
  )
}
