/**
 * Holds the notice of withdrawal and the model form as fixed templates in German and English, with
 * no logic of its own. The seller's details stand in single braces, {NAME}, {ADDRESS}, {PHONE} and
 * {EMAIL}, and nothing here replaces them, so a text has to be filled before a consumer reads it.
 * Both languages use the same placeholders, so one set of values serves either. The Record over
 * 'de' and 'en' makes the compiler ask for both texts in both languages. Each string begins right
 * after its backtick, because a line break there would put an empty line where the title belongs.
 */
interface WithdrawalTexts {
  /** The first line of each is its title. */
  notice: string
  /**
   * The notice speaks of this form as attached, so the two belong together in the same language.
   * The form names the seller by {NAME}, {ADDRESS} and {EMAIL} but has no {PHONE}, which the
   * notice does have, so code that fills both can't expect every placeholder in each. Only the
   * entry that begins with "An" or "To" is for the seller's details. The entries below it, from
   * the contract down to the date, are left for the consumer and carry no braces. The (*) marks
   * belong to the wording and have to stay, because the last line explains them.
   */
  form: string
}

/**
 * What the law wants a consumer to read before they order a service, word for word. Never reword it: whoever uses the
 * model has informed correctly. The notice is the one for services with a period of 14 days.
 *
 * German: annexes 1 and 2 to article 246a § 1 (2) EGBGB, as of 28 May 2022. English: annex I to Directive 2011/83/EU,
 * as of 28 May 2022.
 */
export const withdrawalTexts: Readonly<Record<'de' | 'en', WithdrawalTexts>> = {
  de: {
    notice: `Widerrufsbelehrung

Widerrufsrecht

Sie haben das Recht, binnen vierzehn Tagen ohne Angabe von Gründen diesen Vertrag zu widerrufen.

Die Widerrufsfrist beträgt vierzehn Tage ab dem Tag des Vertragsabschlusses.

Um Ihr Widerrufsrecht auszuüben, müssen Sie uns ({NAME}, {ADDRESS}, Telefon {PHONE}, E-Mail {EMAIL}) mittels einer eindeutigen Erklärung (z. B. ein mit der Post versandter Brief oder eine E-Mail) über Ihren Entschluss, diesen Vertrag zu widerrufen, informieren. Sie können dafür das beigefügte Muster-Widerrufsformular verwenden, das jedoch nicht vorgeschrieben ist.

Zur Wahrung der Widerrufsfrist reicht es aus, dass Sie die Mitteilung über die Ausübung des Widerrufsrechts vor Ablauf der Widerrufsfrist absenden.

Folgen des Widerrufs

Wenn Sie diesen Vertrag widerrufen, haben wir Ihnen alle Zahlungen, die wir von Ihnen erhalten haben, einschließlich der Lieferkosten (mit Ausnahme der zusätzlichen Kosten, die sich daraus ergeben, dass Sie eine andere Art der Lieferung als die von uns angebotene, günstigste Standardlieferung gewählt haben), unverzüglich und spätestens binnen vierzehn Tagen ab dem Tag zurückzuzahlen, an dem die Mitteilung über Ihren Widerruf dieses Vertrags bei uns eingegangen ist. Für diese Rückzahlung verwenden wir dasselbe Zahlungsmittel, das Sie bei der ursprünglichen Transaktion eingesetzt haben, es sei denn, mit Ihnen wurde ausdrücklich etwas anderes vereinbart; in keinem Fall werden Ihnen wegen dieser Rückzahlung Entgelte berechnet.

Haben Sie verlangt, dass die Dienstleistungen während der Widerrufsfrist beginnen soll, so haben Sie uns einen angemessenen Betrag zu zahlen, der dem Anteil der bis zu dem Zeitpunkt, zu dem Sie uns von der Ausübung des Widerrufsrechts hinsichtlich dieses Vertrags unterrichten, bereits erbrachten Dienstleistungen im Vergleich zum Gesamtumfang der im Vertrag vorgesehenen Dienstleistungen entspricht.`,
    form: `Muster-Widerrufsformular

(Wenn Sie den Vertrag widerrufen wollen, dann füllen Sie bitte dieses Formular aus und senden Sie es zurück.)

– An {NAME}, {ADDRESS}, E-Mail {EMAIL}:
– Hiermit widerrufe(n) ich/wir (*) den von mir/uns (*) abgeschlossenen Vertrag über den Kauf der folgenden Waren (*)/die Erbringung der folgenden Dienstleistung (*)
– Bestellt am (*)/erhalten am (*)
– Name des/der Verbraucher(s)
– Anschrift des/der Verbraucher(s)
– Unterschrift des/der Verbraucher(s) (nur bei Mitteilung auf Papier)
– Datum

(*) Unzutreffendes streichen.`,
  },
  en: {
    notice: `Instructions on withdrawal

Right of withdrawal

You have the right to withdraw from this contract within 14 days without giving any reason.

The withdrawal period will expire after 14 days from the day of the conclusion of the contract.

To exercise the right of withdrawal, you must inform us ({NAME}, {ADDRESS}, telephone {PHONE}, e-mail {EMAIL}) of your decision to withdraw from this contract by an unequivocal statement (e.g. a letter sent by post or e-mail). You may use the attached model withdrawal form, but it is not obligatory.

To meet the withdrawal deadline, it is sufficient for you to send your communication concerning your exercise of the right of withdrawal before the withdrawal period has expired.

Effects of withdrawal

If you withdraw from this contract, we shall reimburse to you all payments received from you, including the costs of delivery (with the exception of the supplementary costs resulting from your choice of a type of delivery other than the least expensive type of standard delivery offered by us), without undue delay and in any event not later than 14 days from the day on which we are informed about your decision to withdraw from this contract. We will carry out such reimbursement using the same means of payment as you used for the initial transaction, unless you have expressly agreed otherwise; in any event, you will not incur any fees as a result of such reimbursement.

If you requested to begin the performance of services during the withdrawal period, you shall pay us an amount which is in proportion to what has been provided until you have communicated us your withdrawal from this contract, in comparison with the full coverage of the contract.`,
    form: `Model withdrawal form

(complete and return this form only if you wish to withdraw from the contract)

— To {NAME}, {ADDRESS}, e-mail {EMAIL}:
— I/We (*) hereby give notice that I/We (*) withdraw from my/our (*) contract of sale of the following goods (*)/for the provision of the following service (*),
— Ordered on (*)/received on (*),
— Name of consumer(s),
— Address of consumer(s),
— Signature of consumer(s) (only if this form is notified on paper),
— Date

(*) Delete as appropriate.`,
  },
}
