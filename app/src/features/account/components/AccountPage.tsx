/*
 * The frame around a form about an account: a page title that search engines are told not to
 * index, the lens drawing, a heading and the form itself. On request it ends with a line on how
 * many projects are on this device, counted from the application state.
 */
import { HardDrive } from 'lucide-react'
import type { ReactNode } from 'react'
import { useAppState } from '@/core/state'
import { hasSynced } from '@/data/sync/listeners/initialLoads'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { LensRing } from './LensRing'
import './AccountPage.css'

interface AccountPageProps {
  title: string
  text?: ReactNode
  /** Says what becomes of the data on this device. */
  showsDeviceData?: boolean
  children: ReactNode
}

/** One form about an account, alone on its page. */
export function AccountPage({ title, text, showsDeviceData = false, children }: AccountPageProps) {
  return (
    <div className="account-page">
      <SeoHead title={title} noindex />
      <LensRing />
      <div className="account-form">
        <h1>{title}</h1>
        {text && <p className="lead">{text}</p>}
        {children}
        {showsDeviceData && <DeviceData />}
      </div>
    </div>
  )
}

function DeviceData() {
  const { tPlural } = useTranslation()
  // Projects with a `deletedAt` do not count: three projects of which one is deleted give 2.
  const count = useAppState(({ projects }) => projects.filter(({ deletedAt }) => !deletedAt).length)
  // With nothing on the device there is nothing to reassure anybody about, so the line is left
  // out.
  if (!count) return null
  // Before a sync, the text also has to say what signing in does to the projects: a new account
  // takes them along, any other asks. `hasSynced` is a plain call and no hook, so a change in it
  // shows at the next render.
  return (
    <p className="device-data">
      <HardDrive size={16} />
      {hasSynced()
        ? tPlural('account.deviceData', count, {
            one: '1 project is saved on this device. It stays, signed in or not.',
            other: '{count} projects are saved on this device. They stay, signed in or not.',
          })
        : tPlural('account.unclaimedData', count, {
            one: '1 project is saved on this device. It stays here, and a new account takes it along. Any other asks first.',
            other:
              '{count} projects are saved on this device. They stay here, and a new account takes them along. Any other asks first.',
          })}
    </p>
  )
}
