/*
 * Shows a shared image as a small picture and other files as an icon for their kind. The icon also
 * stands in while no address exists and when the browser cannot draw the image.
 */
import { FileArchive, FileCode, FileText, Image } from 'lucide-react'
import { useEffect, useState } from 'react'
import { classifySharedFile, safeMimeType } from '@/data/share'
import type { WaitingFile } from './waitingFiles'

const icons = { image: Image, pdf: FileText, invoice: FileCode, archive: FileArchive, unknown: FileText }

/** The photo itself, or what kind of file it is. */
export function FilePicture({ file }: { file: WaitingFile }) {
  const { name, mimeType, staged } = file
  const kind = classifySharedFile(name, mimeType)
  const [address, setAddress] = useState('')
  const blob = kind === 'image' ? staged?.blob : undefined
  // An object URL keeps its blob in memory until it is revoked, so the cleanup releases it when
  // the file changes or the row goes away. The blob is wrapped anew to give it the type from
  // safeMimeType.
  useEffect(() => {
    if (!blob) return
    const url = URL.createObjectURL(new Blob([blob], { type: safeMimeType(name, mimeType) }))
    setAddress(url)
    return () => URL.revokeObjectURL(url)
  }, [blob, name, mimeType])
  const Icon = icons[kind]
  return (
    <span className="picture" aria-hidden="true">
      {address ? <img src={address} alt="" onError={() => setAddress('')} /> : <Icon />}
    </span>
  )
}
