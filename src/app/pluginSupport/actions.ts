import { defineActions } from '../../editor/ui/Actions/defineActions';
import { showPlugins } from './PluginsDialog';

defineActions(({ ui }) => ({
  // The desktop starts plug-ins itself, and knows more of them.
  'plugins...': isLocalStorage && urlParams.plugins !== '0' ? () => showPlugins(ui) : null,
}));
