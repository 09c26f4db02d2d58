/** Every name under which this application keeps something on the device. */
export const storageNames = {
  localPrefix: 'kvr:',
  databases: {
    /** All records: one table for each kind. */
    main: 'rigsheet-editor',
    /** What waits to be sent, and how far this device has read. */
    sync: 'rigsheet-sync',
    /** The version of each record that device and server last had in common. */
    baselines: 'rigsheet-sync-baselines',
    /** Settings of the person that sync with them. */
    appSettings: 'rigsheet-app-settings',
    /** The device catalogue. */
    catalog: 'rigsheet-catalog',
    /** Small values that pages and workers share. */
    keyValues: 'rigsheet-key-values',
    /** Who is signed in. */
    session: 'rigsheet-session',
    /** Keys of other accounting programs, encrypted. */
    credentials: 'rigsheet-editor-credentials-v2',
    /** Keys of AI providers, encrypted. */
    aiCredentials: 'kelvora-ai-credentials',
    /** The salt from which the keys for encrypted records are derived. */
    encryptionSalt: 'rigsheet-encryption-salt',
    /** The version of each shared project that all members last had in common. */
    sharedBaselines: 'collab_baselines',
    /** Workflows of earlier versions: only a factory reset still names them. */
    pdfWorkflows: 'kelvora_workflow_db',
    /** Copies of camera cards that are under way. */
    dataManagement: 'kelvora-dmt',
    /** Changes to the catalogue from earlier versions: they lie with people's records now. */
    deviceOverrides: 'rigsheet-overrides',
    /** Orders of the store, to be read without a network. */
    accessoriesOrders: 'accessories-orders-cache',
    /** Words that were read off pages. */
    scannerTexts: 'kelvora-ocr-cache',
    /** What waits in the bell. */
    notifications: 'kelvora-notifications',
    /** Invoices that wait for their number. */
    invoiceQueue: 'kelvora-invoice-queue',
    /** Quotes that wait for their number. */
    quoteQueue: 'kelvora-quote-queue',
    /** Mails that wait for a network. */
    emailQueue: 'rigsheet-editor-email-queue',
  },
  /** Folders below the root of the origin-private file system. */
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
  /** The copy for people to find, below the phone's Documents folder. */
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
  /** On this channel windows tell each other that something waits to be sent. */
  queueChannel: 'kelvora-queues',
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
