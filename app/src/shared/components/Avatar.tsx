import { User } from 'lucide-react'
import { useEffect, useState } from 'react'
import { parseStorageUrl } from '@/data/cloud-storage'
import { useTranslation } from '@/i18n'
import { useSignedUrl } from '@/shared/hooks/storage/useSignedUrl'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'
import { classNames } from '@/shared/utils/classNames'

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
  const isLocal = isLocalImage(src)
  const stored = src && !isLocal ? parseStorageUrl(src) : null
  const signed = useSignedUrl(stored?.bucket, stored?.path)
  const [localUrl, setLocalUrl] = useState<string | null>(null)
  const [hasFailed, setHasFailed] = useState(false)

  useEffect(() => {
    if (!src || !isLocal) return
    let isGone = false
    imageStorageService.getImage(src).then(
      (url) => {
        if (!isGone) setLocalUrl(url)
      },
      (error) => {
        reportWarn({ message: 'Failed to load avatar', error, source: 'Avatar' })
        if (!isGone) setHasFailed(true)
      },
    )
    return () => {
      isGone = true
    }
  }, [src, isLocal])

  const { error } = signed
  useEffect(() => {
    if (error) reportWarn({ message: 'Failed to load avatar', error, source: 'Avatar' })
  }, [error])

  const url = isLocal ? localUrl : stored ? signed.url : src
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
