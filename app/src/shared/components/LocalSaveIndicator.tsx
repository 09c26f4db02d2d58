import { Check } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useSaveStatus } from '@/core/state'
import type { Translate } from '@/i18n'
import { getLocalSaveTime } from '@/shared/services/localSaveTime'
import './LocalSaveIndicator.css'

const minute = 60_000

function ageText(t: Translate, age: number): string {
  const minutes = Math.floor(age / minute)
  if (minutes < 1) return t('sidebar.profile.localSync.justNow', 'Just now')
  if (minutes < 60) return t('sidebar.profile.localSync.minsAgo', '{count}m', { count: minutes })
  return t('sidebar.profile.localSync.hoursAgo', '{count}h', { count: Math.floor(minutes / 60) })
}

/** How long ago the data was last written to this device. */
export function LocalSaveIndicator({ t }: { t: Translate }) {
  const [{ savedAt, now }, setTimes] = useState(readTimes)
  const { lastSavedAt } = useSaveStatus()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each save of this tab is a reason to read again
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const refresh = () => {
      const times = readTimes()
      setTimes(times)
      clearTimeout(timer)
      // The text may change with each full minute of its age.
      const age = times.now - (times.savedAt ?? times.now)
      timer = setTimeout(refresh, minute - (Math.max(0, age) % minute))
    }
    refresh()
    window.addEventListener('storage', refresh)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('storage', refresh)
    }
  }, [lastSavedAt])

  if (savedAt === null) return null
  const savedTime = new Date(savedAt).toLocaleTimeString()
  return (
    <span
      className="ui-local-save count"
      title={`${t('sidebar.profile.localSync.savedAt', 'Saved at')} ${savedTime}`}
    >
      <Check className="text-success" aria-hidden="true" />
      <span>{ageText(t, now - savedAt)}</span>
    </span>
  )
}

const readTimes = () => ({ savedAt: getLocalSaveTime(), now: Date.now() })
