import { File as FileIcon } from 'lucide-react'
import { useEffect, useState } from 'react'

/** What the browser can show of a file, without its loading being waited for. */
export function FilePicture({ file }: { file: Blob }) {
  const [address, setAddress] = useState<string>()
  const [hasFailed, setHasFailed] = useState(false)
  useEffect(() => {
    const url = URL.createObjectURL(file)
    setAddress(url)
    setHasFailed(false)
    return () => URL.revokeObjectURL(url)
  }, [file])
  if (hasFailed) return <FileIcon /> // What phones write opens only in the tool.
  return (
    <img
      className="file-picture"
      alt=""
      src={address}
      loading="lazy"
      decoding="async"
      onError={() => setHasFailed(true)}
    />
  )
}
