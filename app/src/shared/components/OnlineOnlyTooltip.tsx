import { cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react'
import type { Translate } from '@/i18n'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'

interface OnlineOnlyTooltipProps {
  /** One control. While offline its own handler has to refuse, since clicks still reach it. */
  children: ReactNode
  t: Translate
  /** A sentence, or the key of one. */
  message?: string
  featureName?: string
}

const isKey = /^\w+(\.\w+)+$/
const fallback = 'Requires connection — try again when online'

/** Marks a control that needs the network while there is none. */
export function OnlineOnlyTooltip({ children, t, message, featureName }: OnlineOnlyTooltipProps) {
  const isOnline = useOnlineStatus()
  if (isOnline || !isValidElement(children)) return children
  const child = children as ReactElement<Record<string, unknown>>
  const title =
    message && !isKey.test(message) ? message : t(message || 'offline.tooltip.requiresConnection', fallback)
  return cloneElement(child, {
    title,
    'aria-disabled': true,
    'data-online-only': 'offline',
    'data-feature': featureName ?? child.props['data-feature'],
  })
}
