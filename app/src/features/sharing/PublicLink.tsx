import { Copy, Link } from 'lucide-react'
import { useState } from 'react'
import { shareProject } from '@/core/collab'
import { askCollab } from '@/core/collab/askCollab'
import { useMutation, useQuery } from '@/core/query'
import { createPublicLink, endPublicLink, findPublicLink } from '@/data/collab/publicLink'
import { useTranslation } from '@/i18n'
import { Button, ToggleSwitch } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { copyLink } from '@/shared/components/copyLink'
import { getSetting, setSetting } from '@/shared/services/settings'
import { showToast } from '@/shared/services/showToast'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'

/** A page that everybody with its link can read. The server keeps no copy of the link: only the device that made it can show it again. */
export function PublicLink({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const settingKey = `sharing.link.${projectId}`
  const [token, setToken] = useState(() => getSetting<string | null>(settingKey, null))
  const queryKey = ['public-link', projectId]
  const { data: madeAt } = useQuery({
    queryKey,
    queryFn: () => askCollab((client) => findPublicLink(client, projectId)),
    staleTime: 0,
  })
  const { mutate, isLoading } = useMutation({
    async mutationFn(isWanted: boolean) {
      if (isWanted) await shareProject(projectId)
      return askCollab((client) =>
        isWanted ? createPublicLink(client, projectId) : endPublicLink(client, projectId).then(() => null),
      )
    },
    onSuccess(next) {
      setSetting(settingKey, next)
      setToken(next)
      if (next) void copy(next)
    },
    onError: (error) => showToast({ type: 'error', message: sharingError(t, error) }),
    invalidateQueries: [queryKey],
  })
  const copy = (secret: string) =>
    copyLink(`${getAppOrigin()}/share/${encodeURIComponent(projectId)}/${secret}`)
  return (
    <div className="share-link" data-tour="share-link">
      <Link aria-hidden="true" />
      <span className="grow">
        <b>{t('sharing.link.title', 'Public link')}</b>
        <span className="muted">
          {t('sharing.link.text', 'Shows days, places, crew names, and shots. No phone numbers, no budget.')}
        </span>
      </span>
      {(madeAt || isLoading) && (
        <Button
          size="sm"
          icon={Copy}
          busy={isLoading}
          onClick={() => (token ? void copy(token) : mutate(true))}
        >
          {token ? t('sharing.link.copy', 'Copy link') : t('sharing.link.new', 'New link')}
        </Button>
      )}
      <ToggleSwitch
        aria-label={t('sharing.link.title', 'Public link')}
        checked={!!madeAt}
        disabled={isLoading}
        onChange={() => mutate(!madeAt)}
      />
    </div>
  )
}
