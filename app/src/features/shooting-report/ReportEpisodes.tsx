import { updateShootingDay } from '@/core/data-management'
import { useEpisodes } from '@/core/preproduction'
import type { DayEpisode, ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Checkbox } from '@/shared/components'

interface ReportEpisodesProps {
  projectId: string
  day: ShootingDay
}

/** Which episodes of a series were shot: those in the project, and others that only this day knows. */
export function ReportEpisodes({ projectId, day }: ReportEpisodesProps) {
  const { t } = useTranslation()
  const planned = useEpisodes(projectId).map(({ id, name }): DayEpisode => ({ id, name: name ?? '' }))
  const isShot = ({ id }: DayEpisode) => day.episodes.some((episode) => episode.id === id)
  const own = day.episodes.filter(({ id }) => planned.every((episode) => episode.id !== id))
  const episodes = [...planned.filter(({ name }) => name), ...own]
  if (!episodes.length) return null
  return (
    <fieldset className="wide report-episodes">
      <legend className="secondary">{t('dailyReport.episodes', 'Episodes')}</legend>
      {episodes.map((episode) => (
        <Checkbox
          key={episode.id}
          checked={isShot(episode)}
          onChange={(isChosen) =>
            updateShootingDay(
              day.id,
              (current) => ({
                ...current,
                episodes: isChosen
                  ? [...current.episodes, episode]
                  : current.episodes.filter(({ id }) => id !== episode.id),
              }),
              { history: projectId, description: t('dailyReport.step', 'Edit report') },
            )
          }
        >
          {episode.name}
        </Checkbox>
      ))}
    </fieldset>
  )
}
