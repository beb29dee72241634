import { NotLoaded } from '../../../pieces/not-loaded'
import { Skeleton } from '../../../pieces/skeleton'
import { Spinner } from '../../../pieces/spinner'
import { settings } from '../../../tools/settings'
import type { CorporateOrdersStore } from './corporate-orders-store'
import { NavigationButtons } from './navigation-buttons'
import { COLUMNS } from './recipients-file'
import { WizardStep } from './wizard-step'

/** The step in which the shopper uploads a file with the recipients. */
export function UploadRecipients({ store }: { store: CorporateOrdersStore }) {
  const { order } = store
  return (
    <WizardStep
      title="ADD RECIPIENTS"
      buttons={
        <NavigationButtons
          showBack
          showContinue
          enableContinue={order?.model?.hasRecipients}
          notifyBack={store.goBack}
          notifyContinue={store.goForward}
        />
      }
    >
      {order?.failure ? (
        <NotLoaded title="This didn’t load" reason={order.failure} onRetry={order.load} />
      ) : order?.model ? (
        <UploadCard store={store} />
      ) : (
        <Skeleton lines={['40%', '85%', '60%']} />
      )}
    </WizardStep>
  )
}

function UploadCard({ store }: { store: CorporateOrdersStore }) {
  const { isUploading = false, uploadedFileName, purchase } = store.order ?? {}
  return (
    <section class="upload-recipients pm-card">
      <h3>Upload a Recipients List</h3>
      <ul class="expected-columns">
        {Object.values(COLUMNS).map(title => (
          <li key={title}>{title}</li>
        ))}
      </ul>
      <label class="button-pellmora-outline" aria-busy={isUploading}>
        <input
          class="pm-unseen"
          type="file"
          accept=".csv"
          disabled={isUploading || purchase?.isPlacing}
          onChange={event => {
            const { files } = event.currentTarget
            const file = files?.[0]
            if (file) void store.upload(file)
            event.currentTarget.value = '' // or the same file couldn't be chosen again
          }}
        />
        Upload Recipients (.csv file)
      </label>
      <p class="upload-state" role="status">
        {isUploading && (
          <>
            <Spinner /> Loading...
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
