/*
 * Shows the wizard step in which the shopper uploads a list of recipients as a CSV file.
 * `UploadRecipients` chooses between an error with a retry, the upload box and a skeleton.
 * `UploadBox` hands the chosen file to the wizard and reads the progress back from the wizard's
 * order, so it keeps no state of its own. The shopper can continue only when the saved order has
 * recipients.
 */
import { NotLoaded } from '../../../pieces/not-loaded'
import { Skeleton } from '../../../pieces/skeleton'
import { SpinnerIcon } from '../../../pieces/spinner'
import { settings } from '../../../tools/settings'
import type { GiftWizard } from './gift-wizard'
import { NavigationButtons } from './navigation-buttons'
import { RECIPIENT_COLUMNS } from './recipients-file'
import { WizardStep } from './wizard-step'

export function UploadRecipients({ wizard }: { wizard: GiftWizard }) {
  // The error is checked before the saved order, so it replaces the upload box even if both are
  // set. With neither of them, the step still counts as loading.
  const { order } = wizard
  return (
    <WizardStep
      title="ADD RECIPIENTS"
      navigationButtons={
        <NavigationButtons
          showBack
          showContinue
          enableContinue={order?.savedOrder?.hasRecipients}
          notifyBack={wizard.goBack}
          notifyContinue={wizard.goForward}
        />
      }
    >
      {order?.loadError ? (
        <NotLoaded title="This didn’t load" reason={order.loadError} onRetry={order.load} />
      ) : order?.savedOrder ? (
        <UploadBox wizard={wizard} />
      ) : (
        <Skeleton lines={['40%', '85%', '60%']} />
      )}
    </WizardStep>
  )
}

function UploadBox({ wizard }: { wizard: GiftWizard }) {
  // Without an order the box counts as idle. During another upload `uploadedFileName` may still
  // hold an earlier name, so the success text also requires that `isUploading` is false.
  const { isUploading = false, uploadedFileName, purchase } = wizard.order ?? {}
  return (
    <section class="upload-recipients pm-card">
      <h3>Upload a Recipients List</h3>
      <ul class="expected-columns">
        {Object.values(RECIPIENT_COLUMNS).map(title => (
          <li key={title}>{title}</li>
        ))}
      </ul>
      <label class="button-pellmora-outline" aria-busy={isUploading}>
        <input
          class="pm-unseen"
          type="file"
          accept=".csv"
          disabled={isUploading || purchase?.isOrdering}
          onChange={event => {
            const { files } = event.currentTarget
            const file = files?.[0]
            // The upload isn't awaited, so the input is emptied right after it starts. That
            // doesn't disturb it, because `file` still refers to the chosen file.
            if (file) void wizard.upload(file)
            event.currentTarget.value = '' // or the same file couldn't be chosen again
          }}
        />
        Upload Recipients (.csv file)
      </label>
      <p class="upload-state" role="status">
        {isUploading && (
          <>
            <SpinnerIcon /> Loading...
          </>
        )}
        {!isUploading && uploadedFileName && (
          <>
            <span translate={false}>{uploadedFileName}</span> uploaded successfully!
          </>
        )}
      </p>
      <p class="pm-note">
        Download sample file{' '}
        <a href={settings.sampleFileUrl} aria-label="here: sample file" download>
          here
        </a>
      </p>
    </section>
  )
}
