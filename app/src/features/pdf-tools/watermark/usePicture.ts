import { useEffect, useState } from 'react'

/** A chosen picture to show: its address, and its height by its width. */
export function usePicture(file: File | null) {
  const [picture, setPicture] = useState<{ url: string; aspect: number } | null>(null)
  useEffect(() => {
    if (!file) return
    const url = URL.createObjectURL(file)
    const element = new Image()
    element.onload = () => setPicture({ url, aspect: element.naturalHeight / element.naturalWidth })
    element.src = url
    return () => {
      element.onload = null
      setPicture(null)
      URL.revokeObjectURL(url)
    }
  }, [file])
  return picture
}
