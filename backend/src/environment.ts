/** All that the server and its functions read of the environment. Whatever they read has to stand here. */
export interface Environment {
  /** The port on which the server listens: 4173 unless another one is named. */
  PORT?: string
  /** The address of the machine at which it listens: 127.0.0.1, for callers on the same machine alone. */
  HOST?: string
  /** The folder for keys, files and, without `DATABASE_URL`, the database: `data`. */
  DATA_DIR?: string
  /** A PostgreSQL server in place of the embedded database. */
  DATABASE_URL?: string
  /** Where people open the application, such as https://plan.example.org. Links in mails lead there. */
  PUBLIC_ORIGIN?: string
  /** The address of a proxy whose word about its callers counts. */
  TRUST_PROXY?: string
  /** The mail server, such as smtps://name:password@mail.example.org. Without it mails wait at `/api/mails`. */
  SMTP_URL?: string
  /** The scanner for malware that each upload goes through: host and port of a clamd, such as 127.0.0.1:3310. */
  MALWARE_SCANNER?: string
  /** The site key of Cloudflare Turnstile, by which people prove that they are no program. */
  CAPTCHA_SITE_KEY?: string
  /** Belongs to `CAPTCHA_SITE_KEY`: set both or neither. */
  CAPTCHA_SECRET?: string
  /** How many GB of files each account may keep here. Without it one may take all that the disk has for files. */
  ACCOUNT_GB?: string
  /** For how long a sign-in is good before the page renews it: an hour. */
  TOKEN_SECONDS?: string
  /** How long links in mails are good, in seconds: a day unless given. */
  LINK_SECONDS?: string
  /** A file that says who runs this installation. It is read when the pages are built. */
  OPERATOR_FILE?: string
  /** The one address that gets what people write under Help. Without it that stands in the table `bug_reports` alone. */
  SUPPORT_ADDRESS?: string
  /** Who runs this installation: the confirmed addresses of accounts that may open `/admin/feedback`, parted by commas. */
  ADMINS?: string
  /** "true" closes sign-ups: only who was invited to a project, or whom `ADMINS` names, can create an account. */
  DISABLE_SIGNUP?: string
  /** The one address that gets the prompts of the page `/lumbrisa`. */
  LUMBRISA_RECIPIENT?: string
  /** Messages to devices: the server makes this pair of keys for itself, a hosted installation is given one. */
  PUSH_PUBLIC_KEY?: string
  /** Belongs to `PUSH_PUBLIC_KEY`. */
  PUSH_PRIVATE_KEY?: string
  /** What stands behind the "@" of the addresses that take suppliers' invoices. */
  INBOX_DOMAIN?: string
  /** The key with which the mail server hands over what arrived there, as bearer. */
  INBOX_KEY?: string
  /** Another address for the weather, or "off". */
  FORECAST_URL?: string
  /** Another address for the search of places, or "off". */
  ADDRESS_SEARCH_URL?: string
  /** Another address for public holidays, or "off". */
  HOLIDAYS_URL?: string
  /** Another address that knows whether a VAT id exists, or "off". */
  VAT_CHECK_URL?: string
  /** The key of OpenRouteService, which knows how long a drive takes. */
  ROUTING_KEY?: string
  /** Another address for travel times, or "off". */
  ROUTING_URL?: string
  /** Another address for what `ai-proxy` hands on, or "off". */
  OPENAI_URL?: string
  /** The service that has the library of the tax office and files returns with it. */
  ELSTER_URL?: string
  /** Belongs to `ELSTER_URL`, as bearer. */
  ELSTER_KEY?: string
  /** The product that is registered with the German banks, so that accounts can be connected. */
  FINTS_PRODUCT_ID?: string
  /** A file with the banks' list: `[{"id": "<Bankleitzahl>", "name", "url"}]`. */
  FINTS_BANKS_FILE?: string
  /** The store takes orders with this key of Stripe. */
  PAYMENT_KEY?: string
  /** The secret of the webhook that tells what became of a payment. */
  STORE_WEBHOOK_SECRET?: string
  /** Another address of the payment provider, for tests. */
  PAYMENT_API_URL?: string
}

/** How functions ask for one of them. */
export type ReadSetting = (name: keyof Environment) => string | undefined
