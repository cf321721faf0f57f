/** Block arrows whose proportions users can change. */
import './straight';
import './callouts';
import './bent';
import './wedges';
