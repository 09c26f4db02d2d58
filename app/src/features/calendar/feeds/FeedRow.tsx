import { CalendarPlus } from 'lucide-react'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { CopyButton, DeleteButton } from '@/shared/components'
import type { Project } from '@/types'
import { kindLabel } from '../kindLabel'
import { type CalendarFeed, feedAddress } from './useFeeds'

interface FeedRowProps {
  feed: CalendarFeed
  server: string
  projects: readonly Project[]
  gear: readonly OwnedGearItem[]
  onRemove: () => void
}

export function FeedRow({ feed, server, projects, gear, onRemove }: FeedRowProps) {
  const { t } = useTranslation()
  const { types, projectId, gearId } = feed.config
  const address = feedAddress(server, feed)
  const item = gear.find(({ id }) => id === gearId)
  const facts = [
    gearId
      ? item?.label || t('calendar.gear', 'Gear')
      : projectId
        ? (projects.find(({ id }) => id === projectId)?.name ??
          t('calendar.feeds.projectGone', 'Deleted project'))
        : t('calendar.feeds.allProjects', 'All projects'),
    types?.map((type) => kindLabel(type, t)).join(', '),
  ]
  return (
    <li className="feed-row">
      <span className="text">
        <b className="clip">{feed.name}</b>
        <small className="muted">{facts.filter(Boolean).join(' · ')}</small>
      </span>
      <a className="ui-button" href={address.replace(/^https?:/, 'webcal:')}>
        <CalendarPlus />
        {t('calendar.feeds.subscribe', 'Subscribe')}
      </a>
      <CopyButton text={address} />
      <DeleteButton
        label={t('calendar.feeds.delete', 'Delete {name}: calendars that read it lose it', {
          name: feed.name,
        })}
        onDelete={onRemove}
      />
    </li>
  )
}
