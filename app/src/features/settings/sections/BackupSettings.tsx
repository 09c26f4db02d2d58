import { BackupFileCard } from './BackupFileCard'
import { DataCheckCard } from './DataCheckCard'
import { DeviceBackupsCard } from './DeviceBackupsCard'
import { StorageCard } from './StorageCard'
import { YourDataCard } from './YourDataCard'

export default function BackupSettings() {
  return (
    <>
      <BackupFileCard />
      <DeviceBackupsCard />
      <StorageCard />
      <DataCheckCard />
      <YourDataCard />
    </>
  )
}
