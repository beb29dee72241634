import { pellmoraWidget } from '../pellmora-widget'

/** Finds the frame on the merchant's page whose page has sent a message. */
export function findFrame(page: Window): HTMLIFrameElement | undefined {
  return pellmoraWidget.frameElements.find(({ contentWindow }) => contentWindow === page)
}
