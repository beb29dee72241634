import type { ComponentChild } from 'preact'
import type { MerchantRecord } from '../client/records/merchant'
import { merchantsService } from '../models/merchants-service'
import { AsyncContent } from '../pieces/async-content'
import { Skeleton } from '../pieces/skeleton'

interface StoreLoaderProps {
  merchantId: string
  children(merchant: MerchantRecord): ComponentChild
}

/**
 * Loads a store's record once, and passes it to `children`. For another store, the parent has to set another
 * `key`.
 */
export function StoreLoader({ merchantId, children }: StoreLoaderProps) {
  return (
    <AsyncContent
      load={() => merchantsService().getMerchant(merchantId)}
      failureTitle="The store didn’t load"
      placeholder={
        <div class="pm-late" role="status" aria-label="Loading">
          <Skeleton lines={['50%', '85%', '60%']} />
        </div>
      }
    >
      {children}
    </AsyncContent>
  )
}
