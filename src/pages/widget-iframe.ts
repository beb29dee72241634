/*
 * Starts the SDK frame as soon as the script runs.
 */
import { startSdkFrame } from '../bridge/sdk-frame/sdk-frame'

startSdkFrame()
