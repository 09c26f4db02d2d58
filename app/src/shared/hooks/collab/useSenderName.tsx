import { type ReactNode, useState } from 'react'
import { knownOwnName } from '@/core/companies'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'

interface SenderName {
  /** Asks for the name; nothing where the account knows it. */
  field: ReactNode
  /** Keeps in the account what was typed, before anything leaves in its name. */
  keep: () => Promise<void>
}

/**
 * A new account has a mail address and no name: strangers would read "jana-5c3" where somebody sends them a contract. The
 * first dialog that sends something asks for it, and proposes what the business details say.
 */
export function useSenderName(): SenderName {
  const { t } = useTranslation()
  const { user, userProfile, actions } = useAuthContext().auth
  const email = user?.email ?? ''
  const [name, setName] = useState(knownOwnName)
  const isUnknown = !!user && !user.fullName && !userProfile?.displayName
  return {
    field: isUnknown && (
      <TextField
        className="whole"
        autoComplete="name"
        label={t('sharing.senderName', 'Your name')}
        hint={t('sharing.senderNameHint', 'Without it they read {email}.', { email })}
        value={name}
        onChange={setName}
      />
    ),
    async keep() {
      const displayName = name.trim()
      if (isUnknown && displayName) await actions.updateProfile({ displayName })
    },
  }
}
