/** Every name under which this application keeps something on the device. */
export const storageNames = {
  localPrefix: 'kvr:',
  databases: {
    main: 'rigsheet-editor',
    sync: 'rigsheet-sync',
    baselines: 'rigsheet-sync-baselines',
    appSettings: 'rigsheet-app-settings',
    catalog: 'rigsheet-catalog',
    keyValues: 'rigsheet-key-values',
    session: 'rigsheet-session',
    credentials: 'rigsheet-editor-credentials-v2',
    aiCredentials: 'kelvora-ai-credentials',
    encryptionSalt: 'rigsheet-encryption-salt',
    sharedBaselines: 'collab_baselines',
    pdfWorkflows: 'kelvora_workflow_db',
    dataManagement: 'kelvora-dmt',
    deviceOverrides: 'rigsheet-overrides',
    accessoriesOrders: 'accessories-orders-cache',
    scannerTexts: 'kelvora-ocr-cache',
    notifications: 'kelvora-notifications',
    invoiceQueue: 'kelvora-invoice-queue',
    quoteQueue: 'kelvora-quote-queue',
    emailQueue: 'rigsheet-editor-email-queue',
  },
  /** Below the root of the origin-private file system. */
  folders: {
    backups: 'backups',
    images: 'images',
    documents: 'documents',
    receipts: 'receipts',
    scans: 'scans',
    damageReports: 'damage-reports',
    subrentals: 'subrentals',
    conditionSheets: 'condition-sheets',
  },
  backupFiles: {
    latest: 'rigsheet-backup.json.gz',
    previous: 'previous.json.gz',
    cloudLedger: 'cloud-backup-ledger.json.gz',
  },
  /** Below the phone's Documents folder. */
  documentsCopy: 'Kelvora/rigsheet-backup.json',
  /** Whole keys in local storage, from before the main database. */
  legacyStateKeys: ['rigsheet-editor.data', 'rigsheet-editor.backup'],
  /** The one value that outlives a factory reset: without it, encrypted cloud data cannot be read. */
  encryptionSaltKey: 'rse_entity_encryption_salt_v1',
  /** A setting: how many reports to support wait for a network. */
  waitingReports: 'support.waiting',
  broadcastChannel: 'rigsheet-state',
  settingsChannel: 'rigsheet-settings',
  sessionChannel: 'rigsheet-session-changes',
  syncLock: 'rigsheet-sync',
  effectsLock: 'rigsheet-side-effects',
  /** Held by the window that sends what people wrote. */
  mailLock: 'kelvora-mails',
  /** Held while a card is copied; with the id of its copy, by the window that does so. */
  copyLock: 'kelvora-copy',
  encryptionChannel: 'rigsheet-encryption',
} as const

type CloseDatabase = () => void | Promise<void>
const closers = new Map<string, CloseDatabase>()

/** A database that stays open blocks its own deletion, so each module that opens one says how to close it. */
export function registerDatabaseCloser(name: string, close: CloseDatabase): void {
  closers.set(name, close)
}

export async function closeAllDatabases(): Promise<void> {
  await Promise.allSettled([...closers.values()].map(async (close) => close()))
}
