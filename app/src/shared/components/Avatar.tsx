import { User } from 'lucide-react'
import { useEffect, useState } from 'react'
import { parseStorageUrl } from '@/data/cloud-storage'
import { useTranslation } from '@/i18n'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'
import { classNames } from '@/shared/utils/classNames'
import './Avatar.css'

interface AvatarProps {
  /** A picture in the local image store, in the cloud, or anywhere else. */
  src?: string | null
  /** Whose picture it is. */
  alt?: string
  className?: string
  fallbackClassName?: string
}

export function Avatar({ src, ...rest }: AvatarProps) {
  // A new picture starts afresh: no failure or late answer of the last one concerns it.
  return <Picture key={src ?? ''} src={src} {...rest} />
}

function Picture({ src, alt, className, fallbackClassName }: AvatarProps) {
  const { t } = useTranslation()
  const needsAddress = Boolean(src && (isLocalImage(src) || parseStorageUrl(src)))
  const [address, setAddress] = useState<string | null>(null)
  const [hasFailed, setHasFailed] = useState(false)

  useEffect(() => {
    if (!src || !needsAddress) return
    let isGone = false
    addressOf(src).then(
      (url) => {
        if (!isGone) setAddress(url)
      },
      (error) => {
        reportWarn({ message: 'Failed to load avatar', error, source: 'Avatar' })
        if (!isGone) setHasFailed(true)
      },
    )
    return () => {
      isGone = true
    }
  }, [src, needsAddress])

  const url = needsAddress ? address : src
  if (!url || hasFailed)
    return (
      <span
        role="img"
        aria-label={alt || t('ui.avatar', 'User avatar')}
        className={classNames('ui-picture', className, fallbackClassName)}
      >
        <User />
      </span>
    )
  return (
    <img
      src={url}
      alt={alt ?? ''}
      className={classNames('ui-picture', className)}
      onError={() => {
        reportWarn({ message: 'Failed to load avatar', source: 'Avatar' })
        setHasFailed(true)
      }}
    />
  )
}

async function addressOf(src: string): Promise<string | null> {
  if (isLocalImage(src)) return imageStorageService.getImage(src)
  const stored = parseStorageUrl(src)
  if (!stored) return src
  // The frame of every page may show a picture, and starts without what asks the server.
  const { fetchSignedUrl } = await import('@/shared/hooks/storage/useSignedUrl')
  return fetchSignedUrl(stored.bucket, stored.path)
}
