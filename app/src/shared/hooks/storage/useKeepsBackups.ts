import { useEffect, useState } from 'react'
import { hasPrivateFiles } from '@/data/storage-service'

/** Whether the device keeps backups by itself, which private windows of some browsers refuse. */
export function useKeepsBackups(): boolean {
  const [keepsBackups, setKeepsBackups] = useState(true)
  useEffect(() => void hasPrivateFiles().then(setKeepsBackups), [])
  return keepsBackups
}
