import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { knownOwnName, useIssuer } from '@/core/companies'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'

interface SenderName {
  /** Asks for the name; nothing where the account knows it. */
  field: ReactNode
  /** Keeps in the account what was typed, before anything leaves in its name. */
  keep: () => Promise<void>
  /** What was typed, for what leaves later than the account can learn it; undefined where nothing was asked. */
  typedName: string | undefined
}

/**
 * A new account has a mail address and no name: strangers would read "jana-5c3" where somebody sends them a contract. The
 * first dialog that sends something asks for it, and proposes what the business details say. One that has no "Cancel"
 * also keeps what was typed and not sent. Letters bear the name of the business, where it has one.
 */
export function useSenderName({ savesOnClose = false, isLetter = false } = {}): SenderName {
  const { t } = useTranslation()
  const { user, userProfile, actions } = useAuthContext().auth
  const { name: business, mail } = useIssuer()
  const email = user?.email ?? ''
  const [typed, setTyped] = useState<string>()
  const name = typed ?? knownOwnName()
  const isNamed = isLetter && !!(mail.senderName || business)
  const isUnknown = !!user && !user.fullName && !userProfile?.displayName && !isNamed
  const keep = async () => {
    const displayName = name.trim()
    if (isUnknown && displayName) await actions.updateProfile({ displayName })
  }
  // Whoever has invited people already, and gives their name only then, has nothing more to send.
  const keepTyped = useEffectEvent(() => {
    if (savesOnClose && typed) keep().catch(() => {}) // the next dialog asks again
  })
  useEffect(() => () => keepTyped(), [])
  return {
    field: isUnknown && (
      <TextField
        className="whole"
        autoComplete="name"
        label={t('sharing.senderName', 'Your name')}
        hint={t('sharing.senderNameHint', 'Without it they read {email}.', { email })}
        value={name}
        onChange={setTyped}
      />
    ),
    keep,
    typedName: (isUnknown && name.trim()) || undefined,
  }
}
