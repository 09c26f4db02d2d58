import { useReducer } from 'react'
import { BackupFileCard } from './BackupFileCard'
import { DataCheckCard } from './DataCheckCard'
import { DeviceBackupsCard } from './DeviceBackupsCard'
import { SettingsFileCard } from './SettingsFileCard'
import { StorageCard } from './StorageCard'
import { SyncAnswersCard } from './SyncAnswersCard'
import { YourDataCard } from './YourDataCard'

export default function BackupSettings() {
  // An import leaves a copy among the automatic backups, and cleaning up takes some away.
  const [changes, noteChange] = useReducer((count: number) => count + 1, 0)
  return (
    <>
      <BackupFileCard onImported={noteChange} />
      <DeviceBackupsCard key={changes} />
      <SyncAnswersCard />
      <StorageCard onCleared={noteChange} />
      <DataCheckCard />
      <SettingsFileCard />
      <YourDataCard />
    </>
  )
}
