/** Files that leave the editor: where they go, what draws them, and the commands for it. */
import './places';
import './requests';
import './downloadFile';
import './pictureDialogs';
import './commands';
import './exportFile';
import './visio';
