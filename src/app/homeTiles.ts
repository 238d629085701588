import {featureParts} from '../core/shell/featureParts';
import {useCanvassHomeTile} from '../field/canvassing/useCanvasser';

/** What features add to the home page, in this order: agents, canvassing, events. It loads with that page. */
featureParts.homeTiles = [useCanvassHomeTile];
