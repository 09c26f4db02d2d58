import { usePictureAddress } from '@/shared/hooks/storage/usePictureAddress'

interface StoredPictureProps {
  /** "{OPFS}:images/…", or an address. */
  src: string
  alt: string
  className?: string
}

/** A picture that a record refers to; nothing as long as it isn't there. */
export const StoredPicture = (props: StoredPictureProps) => <Picture key={props.src} {...props} />

function Picture({ src, alt, className }: StoredPictureProps) {
  const { url } = usePictureAddress(src)
  return url && <img src={url} alt={alt} className={className} draggable={false} decoding="async" />
}
