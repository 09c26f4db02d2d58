/*
 * Draws the mascot in a box of fixed proportions, and skips drawing again while t and size stay
 * the same.
 */
import { memo } from 'react'
import type { Translate } from '@/i18n'
import { Mascot, useMascotName } from '@/shared/components/mascot'

interface ZorbitSearchingProps {
  t: Translate
  /**
   * The width in pixels; the height is 1.02 times that, rounded, so 132 gives 135.
   */
  size?: number
}

/** Zorbit with a magnifier. */
export const ZorbitSearching = memo(function ZorbitSearching({ t, size = 132 }: ZorbitSearchingProps) {
  const { name } = useMascotName(t)
  return (
    <div
      className="searcher"
      data-testid="zorbit-searching"
      style={{ width: size, height: Math.round(size * 1.02) }}
    >
      <Mascot pose="magnify" crop="bust" label={name} style={{ width: '100%', height: '100%' }} />
    </div>
  )
})
