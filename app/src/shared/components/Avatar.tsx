import { type LucideIcon, User } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { usePictureAddress } from '@/shared/hooks/storage/usePictureAddress'
import { reportWarn } from '@/shared/services/logger'
import { classNames } from '@/shared/utils/classNames'
import './Avatar.css'

interface AvatarProps {
  /** A picture in the local image store, in the cloud, or anywhere else. */
  src?: string | null
  /** Name of the person in the picture. */
  alt?: string
  className?: string
  fallbackClassName?: string
  /** Stands where there is no picture, if it would not be one of somebody. */
  icon?: LucideIcon
}

/** Somebody's picture, round, with a figure where there is none. */
export function Avatar({ src, ...rest }: AvatarProps) {
  // A new picture starts afresh: no failure or late answer of the last one concerns it.
  return <Picture key={src ?? ''} src={src} {...rest} />
}

function Picture({ src, alt, className, fallbackClassName, icon: Icon = User }: AvatarProps) {
  const { t } = useTranslation()
  const [isBroken, setIsBroken] = useState(false)
  const { url, hasFailed } = usePictureAddress(src)
  if (!url || hasFailed || isBroken) {
    return (
      <span
        role="img"
        aria-label={alt || t('ui.avatar', 'User avatar')}
        className={classNames('ui-picture', className, fallbackClassName)}
      >
        <Icon />
      </span>
    )
  }
  return (
    <img
      src={url}
      alt={alt ?? ''}
      className={classNames('ui-picture', className)}
      onError={() => {
        reportWarn({ message: 'Failed to load avatar', source: 'Avatar' })
        setIsBroken(true)
      }}
    />
  )
}
