import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'

/** Made by `npm run shots -- --landing`, in both languages and looks. */
const files = import.meta.glob<string>('./pictures/*.webp', { eager: true, import: 'default', query: '?url' })

interface LandingPictureProps {
  name: string
  alt: string
  width: number
  height: number
  /** The picture for phones, where the wide one would be too small to read. */
  phone?: { width: number; height: number }
  className?: string
}

/** A part of a real screen. Browsers load only the one that is seen. */
export function LandingPicture({ name, alt, width, height, phone, className }: LandingPictureProps) {
  const { locale } = useTranslation()
  const find = (kind: string) => files[`./pictures/${name}-${kind}-${locale}.webp`]
  return (
    <span className={classNames('landing-picture', className)}>
      {['light', 'dark'].map((look) => (
        <picture key={look} className={look}>
          {phone && <source media="(max-width: 767px)" srcSet={find(`phone-${look}`)} {...phone} />}
          <img src={find(look)} alt={alt} width={width} height={height} loading="lazy" />
        </picture>
      ))}
    </span>
  )
}
