/** Every style that belongs to no single component. */
import './tokens.css'
import './base.css'
import './helpers.css'
