import { daysOf } from '@common/calendar/schedule'
import { toDay } from '@common/wallTime'
import { Calendar, Clapperboard, type LucideIcon, MapPin, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import { useParams } from 'react-router'
import { askCollab } from '@/core/collab/askCollab'
import { useQuery } from '@/core/query'
import { fetchSharedPage, type SharedPage } from '@/data/collab/publicLink'
import { summarizeShotsByDay } from '@/data/collab/summarizeShotsByDay'
import { groupMasterLocations } from '@/data/location'
import { getCalendarExclusions, listShootingDays } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { EmptyState, ErrorState, SeoHead } from '@/shared/components'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { formatDateSpan } from '@/shared/utils/dates'
import { runsOf } from '@/shared/utils/dayRuns'
import './ShareRoute.css'

/** A project for people without an account: where, when and with whom. Nothing here can be changed. */
export default function ShareRoute() {
  const { t } = useTranslation()
  const { projectId = '', token = '' } = useParams()
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: ['shared-page', projectId, token],
    queryFn: () => askCollab((client) => fetchSharedPage(client, projectId, token)),
  })
  return (
    <div className="share-page">
      {/* The address is the key to the page: it must not turn up in a search. */}
      <SeoHead title={data?.name || t('navigation.pages.sharedProject', 'Shared Project')} noindex />
      {isLoading ? (
        <PageSkeleton label={t('common.loading', 'Loading…')} />
      ) : isError ? (
        <ErrorState
          title={t('sharePage.failed', 'This page could not be loaded')}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
        />
      ) : data ? (
        <Project projectId={projectId} page={data} />
      ) : (
        <EmptyState
          title={t('sharePage.ended', 'This link has ended')}
          description={t('sharePage.endedText', 'Ask whoever sent it for a new one.')}
        />
      )}
    </div>
  )
}

function Project({ projectId, page }: { projectId: string; page: SharedPage }) {
  const { t, tPlural } = useTranslation()
  const { prepPeriods, shootingPeriods, returnDays } = page.shootSchedule
  const exclusions = getCalendarExclusions(page)
  const periods = [
    { name: t('sharePage.prep', 'Prep'), list: prepPeriods },
    { name: t('sharePage.shoot', 'Shoot'), list: shootingPeriods },
    { name: t('sharePage.return', 'Return'), list: returnDays },
  ].flatMap(({ name, list }) =>
    list
      .flatMap((period) => runsOf(daysOf(period, exclusions)))
      .map(([first, last]) => ({ name, days: formatDateSpan(toDay(first), toDay(last)) })),
  )
  const { groups, standalones } = groupMasterLocations(page.locations)
  const places = [...groups, ...standalones.map((master) => ({ master, sets: [] as typeof standalones }))]
  const dayCount = listShootingDays(page).length
  // Scenes of a day that was dropped wait for another one: the crew must not look for a further day.
  const days = summarizeShotsByDay(page.shots, page.scenes, projectId).filter(
    ({ day }) => !dayCount || day <= dayCount,
  )
  const shotsText = (count: number) =>
    tPlural('sharePage.shots', count, { one: '{count} shot', other: '{count} shots' })
  return (
    <>
      <h1>{page.name || t('project.untitled', 'Untitled project')}</h1>
      {![periods, places, page.crew, days].some(({ length }) => length) && (
        <p className="secondary">
          {t('sharePage.nothing', 'Days, places and crew aren’t planned yet. Open this link again later.')}
        </p>
      )}
      <Section icon={Calendar} title={t('sharePage.days', 'Days')} isEmpty={!periods.length}>
        {periods.map(({ name, days: text }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: periods have nothing but their place
          <li key={index}>
            <b>{text}</b>
            <span className="secondary">{name}</span>
          </li>
        ))}
      </Section>
      <Section icon={MapPin} title={t('sharePage.places', 'Places')} isEmpty={!places.length}>
        {places.map(({ master, sets }) => (
          <li key={master.id}>
            <b>{master.name || master.address}</b>
            <span className="secondary">
              {[master.name && master.address, ...sets.map(({ name }) => name)].filter(Boolean).join(' · ')}
            </span>
          </li>
        ))}
      </Section>
      <Section icon={Users} title={t('sharePage.crew', 'Crew')} isEmpty={!page.crew.length}>
        {page.crew.map(({ name, role }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: people have no id here
          <li key={index}>
            <b>{name}</b>
            <span className="secondary">{role}</span>
          </li>
        ))}
      </Section>
      <Section icon={Clapperboard} title={t('sharePage.shotList', 'Shots')} isEmpty={!days.length}>
        {days.map(({ day, totalShots, scenes }) => (
          <li key={day}>
            <b>
              {t('sharePage.day', 'Day {day}', { day })} · {shotsText(totalShots)}
            </b>
            {scenes.map(({ sceneNumber, heading, shotCount }) => (
              <span key={sceneNumber} className="secondary">
                {[sceneNumber, heading, shotsText(shotCount)].filter(Boolean).join(' · ')}
              </span>
            ))}
          </li>
        ))}
      </Section>
    </>
  )
}

interface SectionProps {
  icon: LucideIcon
  title: string
  isEmpty: boolean
  children: ReactNode
}

function Section({ icon: Icon, title, isEmpty, children }: SectionProps) {
  if (isEmpty) return null
  return (
    <section className="ui-card">
      <h2>
        <Icon aria-hidden="true" />
        {title}
      </h2>
      <ul>{children}</ul>
    </section>
  )
}
