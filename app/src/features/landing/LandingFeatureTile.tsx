import type { CSSProperties } from 'react'
import { Link } from 'react-router'
import type { Translate } from '@/i18n'
import type { FeatureItem } from './featureGroups'

interface LandingFeatureTileProps {
  groupId: string
  item: FeatureItem
  /** The tile's place in its group: tiles appear one after the other. */
  index: number
  t: Translate
}

const lastDelay = 6

export function LandingFeatureTile({ groupId, item, index, t }: LandingFeatureTileProps) {
  const { id, icon: Icon, to, title, desc } = item
  const look = {
    className: 'landing-tile',
    style: { '--landing-tile-i': Math.min(index, lastDelay) } as CSSProperties,
  }
  const content = (
    <>
      <Icon />
      <div>
        <b>{t(`landing.groups.${groupId}.items.${id}.title`, title)}</b>
        <p>{t(`landing.groups.${groupId}.items.${id}.desc`, desc)}</p>
      </div>
    </>
  )
  return to ? (
    <Link to={to} {...look}>
      {content}
    </Link>
  ) : (
    <div {...look}>{content}</div>
  )
}
