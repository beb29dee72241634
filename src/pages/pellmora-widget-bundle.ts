/** The loader and everything that it can place, in one script. */
import './pellmora-widget'
import './widgets'
